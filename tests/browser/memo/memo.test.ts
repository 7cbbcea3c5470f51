/*
 * Drives the memo list, its form and categories, the feedback form and the login confirmation in a
 * browser. Each test opens an app, acts on visible texts and roles, and checks what the screen
 * then shows; several also check through sentTo what reached the service. The service can be told
 * to refuse a call, lose its answer or hold it back, and that has to be set before the tap it is
 * meant for. Within a test the steps build on each other: memos, ticks and typed text left by one
 * step are what the next relies on.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { swipeLeft } from '../finger'
import {
  agree,
  answerChooser,
  asOwner,
  choose,
  comeBack,
  hurryTo,
  liftCover,
  said,
  sentTo,
  tap,
  tellPhone,
  top,
} from '../steps'

/**
 * Without a leading slash, since the address built further down puts it behind "#/".
 */
const list = 'pages/sys/memoRandum/list/list'
/**
 * Reads the headings at once, without waiting for any. Where the list may still be changing, the
 * call belongs inside expect.poll.
 */
const titles = (page: Page) => page.locator('article h2').allInnerTexts()

/**
 * Goes from the module to the kind of record, then searches the picker. The record's text must fit
 * a single row of the dialog, because a Playwright click fails when its locator matches several.
 */
async function link(page: Page, module: string, kind: string, record: string) {
  await tap(page, '关联')
  await tap(page, `关联 ${module}`)
  await tap(page, kind)
  await page.getByPlaceholder('搜索编号/名称').fill(record)
  await page.getByRole('dialog').locator('.row', { hasText: record }).click()
}

test('a memo is written with category, links and a photo, found, changed and deleted with others', async () => {
  const app = await openApp({ at: list })
  const { page } = app
  await choose(page, '分类管理')
  await tap(page, '新建分类')
  // Tried without a name first. The check below expects exactly one create, so this attempt must
  // end in the form and not at the service.
  await tap(page, '完成')
  await page.getByText('分类名称不能为空').waitFor()
  await page.getByPlaceholder('分类名称').fill('展会')
  await page.getByRole('radio', { name: '绿' }).click()
  await tap(page, '完成')
  await page.getByText('添加成功').waitFor()
  // A new category goes out with id 0. The green one is colortype 4; where no colour is picked, as
  // in the next test, it is 0.
  expect(sentTo(app, 'MemorandumType/create')).toEqual([{ id: 0, name: '展会', colortype: 4 }])
  await tap(page, '返回')
  await app.settled()

  // the category in sight is the new memo's
  await tap(page, '全部')
  await page.getByRole('radio', { name: '展会' }).click()
  await page.getByText('暂无备忘录').waitFor()
  await tap(page, '新建')
  await page.getByPlaceholder('标题', { exact: true }).fill('广交会准备')
  await tap(page, '提交')
  await page.getByText('备忘录内容不能为空').waitFor()
  await page.getByLabel('内容').fill('样品三箱\n名片两盒')
  await link(page, 'CRM·客户管理', '客户', '青岛帆之桥')
  await link(page, 'HR·人事管理', '员工', '王磊')
  await link(page, 'OA·办公协同', '任务', '更新产品报价单')
  // Takes the task off again, so the create below must list the customer and the employee only.
  await tap(page, '取消关联')
  await tap(page, '照片')
  // The second tap on the same word is the one that asks for a file, so it runs inside
  // answerChooser.
  await answerChooser(page, () => tap(page, '照片'), {
    name: '展位.png',
    mimeType: 'image/png',
    buffer: Buffer.from('picture'),
  })
  // The buffer holds the word "picture", which is seven bytes.
  await page.getByText('7B').waitFor()
  // On, off, on: the odd number of turns leaves the sync switched on, and the create must then
  // carry asyncschedule as true.
  for (const [entry, text] of [
    ['同步到日程', '提交后同步到日程'],
    ['取消同步到日程', '提交后取消同步'],
    ['同步到日程', '提交后同步到日程'],
  ]) {
    await tap(page, '关联')
    await tap(page, entry)
    await said(page, text)
    expect(await page.getByRole('alert').locator('svg').count()).toBe(0) // nothing is done yet
  }
  // The second click of the pair must not store a second memo: the list shows one title and the
  // service got one create.
  await page.getByRole('button', { name: '提交' }).dblclick()
  await page.getByText('已同步').waitFor()
  expect(await titles(page)).toEqual(['广交会准备'])
  // The memo has no id yet, so its relations carry memorandumid 0. The file goes by a new name: \w
  // takes ASCII letters, digits and underscores only, so "展位.png" itself would not match.
  expect(sentTo(app, 'Memorandum/create')).toEqual([
    {
      memorandumtypeid: expect.any(Number),
      title: '广交会准备',
      remarks: '样品三箱\n名片两盒',
      files: expect.stringMatching(/^upload\/\w+\.png$/),
      asyncschedule: true,
      relations: [
        { moduleid: 3, moduletablename: 'Customer', moduletablenamechn: '客户', moduletableid: 16, memorandumid: 0 },
        { moduleid: 5, moduletablename: 'Staff', moduletablenamechn: '员工', moduletableid: 3, memorandumid: 0 },
      ],
    },
  ])

  await page.getByText('广交会准备').click()
  await page.getByText('展位.png').waitFor()
  await page.getByRole('region', { name: '已关联' }).getByText('[HR] 王磊').waitFor()
  await page.getByPlaceholder('标题', { exact: true }).fill('广交会清单')
  await tap(page, /^分类 /)
  await tap(page, '全部')
  await tap(page, '提交')
  // The list still shows the category 展会, which the memo has just left for 全部, so it is empty now.
  await page.getByText('暂无备忘录').waitFor()
  // Starts from what was created, so every field that wasn't touched, such as remarks, files and
  // the sync, has to be sent back unchanged. The relations come back richer than they went out,
  // with a viewurl and an info.
  expect(sentTo(app, 'Memorandum/edit')[0]).toEqual({
    ...sentTo(app, 'Memorandum/create')[0],
    id: expect.any(Number),
    title: '广交会清单',
    memorandumtypeid: 0,
    relations: [
      expect.objectContaining({ moduletableid: 16, viewurl: '/pages/crm/customer/views/views?id=16' }),
      expect.objectContaining({ moduletableid: 3, info: expect.objectContaining({ modulename: 'HR', name: '王磊' }) }),
    ],
  })

  // a category that gets another name, and goes, while its memos are in sight
  await choose(page, '分类管理')
  // The row is a link whose name takes in its delete label as well. Enter on it opens the category
  // for editing.
  await page.getByRole('link', { name: '展会 删除' }).press('Enter')
  await page.getByPlaceholder('分类名称').fill('展销会')
  await tap(page, '完成')
  await page.getByText('编辑成功').waitFor()
  expect(sentTo(app, 'MemorandumType/edit')).toEqual([{ id: expect.any(Number), name: '展销会', colortype: 4 }])
  await tap(page, '返回')
  // The list was filtered by this category before it was renamed. Its filter must follow the new
  // name, and fall back to 全部 once the category is deleted.
  await page.getByRole('button', { name: '展销会', exact: true }).waitFor()
  await choose(page, '分类管理')
  await page.getByRole('link', { name: '展销会 删除' }).waitFor()
  await choose(page, '批量删除')
  await top(page).getByText('展销会').click()
  await tap(page, '删除')
  await tap(page, '确定')
  await page.getByText('删除成功').waitFor()
  await tap(page, '返回')
  await page.getByRole('button', { name: '全部', exact: true }).waitFor()

  await page.getByPlaceholder('搜索标题').fill('清单')
  await expect.poll(() => titles(page)).toEqual(['广交会清单'])
  await page.getByPlaceholder('搜索标题').fill('')
  await page.getByText('周例会要点').first().waitFor()
  await choose(page, '批量删除')
  // Nothing is ticked yet, so this only brings the hint. The first delete that reaches the service
  // is the one with two memos, which the last line relies on.
  await tap(page, '删除')
  await page.getByText('请选择需要删除的数据').waitFor()
  await page.getByText('广交会清单').click()
  await page.getByText('周例会要点').first().click()
  await tap(page, '删除')
  await tap(page, '确定')
  await expect.poll(async () => (await titles(page))[0]).toBe('拜访杭州岚舟贸易')
  // Both ids travel in a single call, joined by a comma.
  expect(String(sentTo(app, 'Memorandum/delete')[0].ids).split(',')).toHaveLength(2)
})

test('a category is listed though its sheet was closed before the answer; a swipe deletes it whatever is ticked', async () => {
  const app = await openApp({ at: 'pages/sys/memoRandum/memoRandum' })
  const { page, service } = app
  await page.getByText('学习').click()
  await page.getByRole('heading', { name: '编辑分类' }).waitFor()
  await page.goBack()
  await tap(page, '新建分类')
  await page.getByPlaceholder('分类名称').fill('展会')
  await page.goBack()
  await tap(page, '新建分类') // still holds the name
  // After a refusal the sheet stays open with the name in it, so the next tap sends it again
  // without any typing.
  service.refuse('MemorandumType/create', '服务繁忙')
  await tap(page, '完成')
  await page.getByText('服务繁忙').waitFor()
  // Keeps the answer back until answer() is called. Meanwhile the cover is lifted, and the sheet
  // is closed, opened and closed once more.
  const answer = service.hold('MemorandumType/create')
  await tap(page, '完成')
  await page.getByText('正在提交...').waitFor()
  await page.goBack() // lifts the cover
  await tap(page, '取消')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await tap(page, '新建分类')
  expect(await page.getByPlaceholder('分类名称').inputValue()).toBe('') // it isn't to be sent twice
  await tap(page, '取消')
  answer()
  await page.getByText('展会').waitFor()
  // Index 1, because the refused attempt counts as index 0.
  expect(sentTo(app, 'MemorandumType/create')[1]).toEqual({ id: 0, name: '展会', colortype: 0 })

  await tap(page, '新建分类')
  await page.getByPlaceholder('分类名称').fill('年会')
  asOwner(app, 'POST mark/MemorandumType/create', { name: '年会', colortype: 0 })
  service.lose('MemorandumType/create') // it was stored, but its answer is lost
  await tap(page, '完成')
  await agree(page, '没有收到结果，可能已成功，请先核对')
  // Closes the sheet, behind which the list must show the category, although the app never got an
  // answer to its own request.
  await page.goBack()
  await page.getByText('年会').waitFor()

  await choose(page, '批量删除')
  await page.getByText('学习').click()
  await tap(page, '取消')
  await choose(page, '批量删除')
  // The tick on 学习 outlasts the cancel. That is the trap for the swipe below: it may delete 展会
  // alone, and 学习 must still be there at the end.
  await page.getByText('已选 1 项').waitFor()
  const row = page.locator('.row', { hasText: '展会' })
  const { y } = (await row.boundingBox())!
  // 30 pixels below the row's upper edge, so that the finger comes down inside the row.
  await swipeLeft(page, y + 30)
  await row.getByText('删除').click()
  await tap(page, '确定')
  await row.waitFor({ state: 'detached' })
  await page.getByText('学习').waitFor()
})

test('a long memo on a small phone leaves room to write, and shows what is added; its categories are asked again', async () => {
  const { page, service, settled } = await openApp({ at: list, context: { viewport: { width: 360, height: 640 } } })
  // Scrolls the first memo out of view, so that the check of its position below can tell whether
  // picking a category leads back to the top.
  await page.getByText('面试安排').last().scrollIntoViewIfNeeded()
  service.refuse('MemorandumType/list', '系统繁忙，请稍后再试')
  // Set up before coming back, or a quick answer could be over before anyone listens for it.
  const refused = page.waitForResponse(/MemorandumType\/list/)
  await comeBack(page)
  await refused
  await settled()
  expect(await page.getByRole('alert').count()).toBe(0) // who comes back hasn't asked for it
  await tap(page, '全部')
  await page.getByRole('radio', { name: '全部' }).click()
  // While the list is scrolled down, the first memo lies above the window and its y is negative.
  await expect.poll(async () => (await page.locator('article').first().boundingBox())!.y).toBeGreaterThan(0)
  service.lose('MemorandumType/list')
  await tap(page, '新建')
  await page.getByText('请求失败').waitFor()
  // The form's own request for the categories was lost, so the tap on the category has to ask
  // again. Holding that answer keeps the loading notice up long enough to be seen.
  const answer = service.hold('MemorandumType/list')
  await tap(page, /^分类 /)
  await page.getByText('正在加载中...').waitFor()
  answer()
  await tap(page, '学习')

  // 300 characters of title and 60 lines of content, both far more than the window can show. The
  // writing area must still keep over half of its 640 pixels.
  await page.getByPlaceholder('标题', { exact: true }).fill('很长的标题'.repeat(60))
  await page.getByLabel('内容').fill('一行\n'.repeat(60))
  expect((await page.locator('main').last().boundingBox())!.height).toBeGreaterThan(320)
  await link(page, 'HR·人事管理', '员工', '王磊')
  // Measuring doesn't scroll, so the new link must have come into the window by itself.
  const { y, height } = (await page.getByText('[HR] 王磊').boundingBox())!
  expect(y + height).toBeLessThan(640)
})

test('categories that were called off stay closed, though they have come meanwhile', async () => {
  const app = await openApp()
  const { page, service } = app
  // Two answers on the same route are kept back and let go one at a time. The cover is lifted
  // between them, so the second arrives when nobody waits for it any more.
  const [first, second] = ['MemorandumType/list', 'MemorandumType/list'].map(service.hold)
  await hurryTo(app, list)
  await tap(app, '全部')
  const arrived = page.waitForEvent('requestfinished', (request) => /MemorandumType\/list/.test(request.url()))
  first()
  await arrived
  await liftCover(app)
  second()
  await app.settled()
  expect(await page.getByRole('dialog').count()).toBe(0)
  // Calling off must not block the next try: a fresh tap opens the categories as usual.
  await tap(app, '全部')
  await page.getByRole('radio', { name: '学习' }).click()
})

test('a memo that did not load has no form; without the right to edit none opens or is ticked', async () => {
  const { page, service } = await openApp({ as: '13800000005', at: list })
  service.refuse('Memorandum/Views', '备忘录正在整理，请稍后再试')
  await page.getByText('周例会要点').click()
  await page.getByText('备忘录正在整理，请稍后再试').waitFor()
  expect(await page.getByRole('button', { name: '提交' }).count()).toBe(0)
  await tap(page, '重试')
  await expect.poll(() => page.getByPlaceholder('标题', { exact: true }).inputValue()).toBe('周例会要点')

  // Only seeing and deleting are left, so neither 新建 nor the form may appear.
  service.companies[0].people.get(5).rights = ['办公协同.备忘录.查看', '办公协同.备忘录.删除']
  // The added query makes the browser load the page anew; a change behind the "#" alone would not.
  await page.goto(`${service.url}/?again#/${list}`)
  await page.getByText('周例会要点').click()
  expect(await page.getByRole('button', { name: '新建' }).count()).toBe(0)
  await choose(page, '批量删除')
  // While deleting, a tap would normally tick the memo. Here it must not, and so the delete finds
  // nothing chosen.
  await page.getByText('周例会要点').click()
  await tap(page, '删除')
  await page.getByText('请选择需要删除的数据').waitFor()
})

test('a linked record opens; one that is closed to the user still tells its kind, and its list says why', async () => {
  const { page, service } = await openApp({ as: '13800000004', at: list })
  const [company] = service.companies
  const me = company.people.get(4)
  const [income] = company.call<{ rows: { id: number; number: string }[] }>(me, 'POST fs/IncomeDaily/list').rows
  // The kind's name is stored with the link. It is what remains to be shown once the user may no
  // longer see the record.
  const relations = [{ moduleid: 1, moduletablenamechn: '收入管理', moduletableid: income.id }]
  company.call(me, 'POST mark/Memorandum/create', { title: '对账', remarks: '核对金额', relations })
  await page.reload()
  await page.getByText('对账').click()
  await page.getByText(`[FS] ${income.number}`).click()
  await page.getByRole('heading', { name: '收入管理详情' }).waitFor()
  await page.getByText(income.number).last().waitFor()
  await tap(page, '返回')
  await tap(page, '返回')
  // Takes away the right to the income records while the app is running. The same memo now shows
  // 收入管理 where the record's number stood.
  me.rights = ['办公协同.备忘录']
  await page.getByText('对账').click()
  await page.getByText('[FS] 收入管理').waitFor()
  await tap(page, '关联')
  // All five modules are still offered without rights to them; the refusal comes from the list of
  // the kind that is picked.
  await expect.poll(() => page.getByRole('button', { name: /^关联 / }).count()).toBe(5)
  await tap(page, '关联 FS·记账')
  await tap(page, '账户转账')
  await page.getByText('没有权限').waitFor()
})

test('feedback is sent once the service takes it, and read again with its answer', async () => {
  const app = await openApp({ at: 'pages/sys/feedback/create/create' })
  const { page } = app
  // The empty form is sent as it is, and appears as the first entry in the check at the end.
  await tap(page, '保存')
  await page.getByText('请填写您的意见', { exact: true }).waitFor()
  await page.getByPlaceholder('请填写您的意见').fill('希望支持深色模式')
  await page.getByRole('button', { name: '反馈类型' }).click()
  await tap(page, '取消')
  // Cancelling the choice leaves the type at 功能建议, which the empty form sent as 0.
  await page.getByRole('button', { name: '反馈类型 功能建议' }).click()
  await tap(page, '其他')
  await page.getByPlaceholder('留下你的联系QQ').fill('10001')
  // A visit to the list and one of its entries must not cost what was typed; the second save sends
  // all of it.
  await choose(page, '反馈列表')
  await page.getByText('已回复').first().click()
  // Either reply will do, so the test doesn't depend on which answered entry comes first.
  await page.getByText('感谢您的建议').or(page.getByText('A4 纸张')).waitFor()
  await tap(page, '返回')
  await tap(page, '返回')
  await tap(page, '保存')
  await page.getByText('保存成功').waitFor()
  expect(sentTo(app, 'Feedback/Create')).toEqual([
    { feedbacktypeid: 0, mobile: '', qq: '', remarks: '' },
    { feedbacktypeid: 4, mobile: '', qq: '10001', remarks: '希望支持深色模式' },
  ])
})

test('a login elsewhere is confirmed or dropped; what failed or came too late stays in sight', async () => {
  const { page, service } = await openApp({ phone: { scan: 'demo1nvl' } })
  const [company] = service.companies
  const gone = () => page.getByText('Velmora登录确认').waitFor({ state: 'detached' })
  await tap(page, '扫码')
  service.refuse('ScanCodeLogin', '服务繁忙')
  await tap(page, '确认登录')
  await page.getByText('服务繁忙').waitFor()
  await tap(page, '确认登录')
  await gone()
  // Asks the service directly about the same login. False shows that the app's confirmation has
  // already used it up.
  expect(company.call(company.people.get(1), 'GET account/ScanCodeLogin', { id: 1 })).toBe(false)

  await tellPhone(page, { scan: 'demo2nvl' })
  await tap(page, '扫码')
  await page.getByText('Velmora登录确认').waitFor()
  // Calls the login off behind the page's back, so the confirmation that follows comes too late.
  company.call(company.people.get(1), 'GET account/ScanCodeCancellogin', { id: 2 })
  await tap(page, '确认登录')
  await page.getByText('二维码已失效。').waitFor()
  // With its answer lost, the cancel must leave the page open, so that it can be tapped again.
  service.lose('ScanCodeCancellogin')
  await tap(page, '取消登录')
  await page.getByText('请求失败').waitFor()
  await tap(page, '取消登录')
  await gone()
})
