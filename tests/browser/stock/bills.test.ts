/*
 * Drives the stock bills through the rendered app: transfers, stock counts, the stock lock and the
 * goods chooser they share. Each test opens its own app on a start page, acts through the shared
 * steps, and then compares the requests recorded by wireTo with what the screen showed. Answers
 * can be refused, held or delayed on the way, so the order of steps matters: a hold or refusal is
 * set before the action that sends the request. Quantities carry over within a test, so a changed
 * step shifts the numbers expected further down.
 */
import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp } from '../app'
import {
  agree,
  back,
  bend,
  box,
  delayAnswer,
  filterBy,
  go,
  isAt,
  pickIn,
  rowsOf,
  said,
  sees,
  sheet,
  take,
  tap,
  top,
  wireTo,
} from '../steps'
import { article } from './steps'

test('the chooser’s basket starts from the lines and outlives searches and types; a line that stays keeps its remark', async () => {
  const app = await openApp({ at: 'pages/psi/InventoryAllocation/create/create' })
  const { page } = app
  const search = (text: string) => page.getByPlaceholder('搜索商品编号/名称').fill(text)
  // Without a source warehouse the chooser stays shut, because its list is read for that
  // warehouse. Saving with no lines is refused as well.
  await tap(app, '选择商品')
  await said(app, '请选择调出仓库')
  await pickIn(app, '调出仓库', '杭州总仓')
  await pickIn(app, '调入仓库', '苏州分仓')
  await tap(app, '确定')
  await said(app, '请选择商品')

  await tap(app, '选择商品')
  await search('碎纸机') // not among the first fifteen
  // The fraction is cut off: 2.5 counts as 2, and one tap on plus later makes the 3 that is
  // submitted.
  await article(app, '碎纸机').getByRole('textbox').fill('2.5')
  await search('')
  await tap(app, '办公用纸')
  await article(app, 'A3复印纸 70g').getByRole('button', { name: '增加数量' }).click()
  await sheet(app).getByText('¥ 1194').waitFor()
  // Only the type differs between the two requests: an empty string stands for all types, 5 for
  // the one tapped. The second is polled for because it leaves after the tap, and its place among
  // the search requests does not matter.
  const asked = { key: '', offset: 0, PageSize: 15, WarehouseId: 1, Open: true }
  expect(wireTo(app, 'InventoryList')[0]).toEqual({ ...asked, GoodsTypeIds: '' })
  await expect.poll(() => wireTo(app, 'InventoryList')).toContainEqual({ ...asked, GoodsTypeIds: 5 })
  // Searching, switching type and the chooser's first opening together cost a single read of the
  // types.
  expect(wireTo(app, 'goodstype/list')).toEqual([{ offset: 0, PageSize: 20 }])
  await tap(app, '选好了')
  await top(app).getByText('碎纸机').click()
  await tap(app, '增加数量')
  await box(app, '摘要').fill('易碎')
  await sheet(app).getByRole('button', { name: '确定' }).click()
  // The total counts pieces, not lines: 3 shredders plus 1 pack of A3 paper make 4.
  await top(app).getByText('共 4 件商品').waitFor()

  await tap(app, '选择商品')
  await article(app, 'A4复印纸 70g').getByRole('textbox').fill('100')
  // With 3 + 1 + 100 = 104 pieces in the basket the button shows dashes instead of a number.
  expect(await page.getByRole('button', { name: '已选中商品' }).innerText()).toBe('--')
  await tap(app, '已选中商品')
  await tap(app, '删除A3复印纸 70g')
  await article(app, 'A4复印纸 70g').getByRole('textbox').fill('') // it stays while it is retyped
  // The keys go to whatever has the focus, so this works only if the emptied row and its text box
  // are still in place. Had the row been dropped at zero, the 8 would be lost.
  await page.keyboard.type('8')
  // Going back closes the basket's dialog alone; the chooser below stays open and is searched
  // next.
  await page.goBack()
  await page.getByRole('dialog', { name: '已选中商品' }).waitFor({ state: 'detached' })
  // The shredder does not match this search, yet it must still be in the basket when the chooser
  // closes. Waiting for the A3 row to leave proves that the filtered list has arrived.
  await search('A4')
  await article(app, 'A3复印纸 70g').waitFor({ state: 'detached' })
  await tap(app, '选好了')
  // Choosing the warehouse that is already set must not clear the lines or reset their quantities.
  await pickIn(app, '调出仓库', '杭州总仓') // the same one again
  await tap(app, '确定')
  await page.getByText('是否继续审核？').waitFor()
  // An array given to toMatchObject must match in length too, so this also proves that the deleted
  // A3 paper was not sent.
  expect(wireTo(app, 'InventoryAllocation/create')[0]!.Detail).toMatchObject([
    { GoodsName: '碎纸机', GoodsQuantity: 3, GoodsRemark: '易碎', PaperQuantity: 24 },
    { GoodsName: 'A4复印纸 70g', GoodsQuantity: 8 },
  ])
  await tap(app, '确定')
  await said(app, '审核成功')
})

test('typed counts outlive more goods and another warehouse, whose books the other lines take', async () => {
  const app = await openApp({ at: 'pages/psi/InventoryCheck/create/create' })
  const { page } = app
  // The count is the number of kinds expected after this one is added, so the calls depend on
  // their order. It is checked in the chooser and again on the page, which shows that earlier
  // lines survived.
  async function tick(name: string, count: number) {
    await tap(app, '选择商品')
    await article(app, name).click()
    await sheet(app).getByText(`共选中 ${count} 种商品`).waitFor()
    await tap(app, '选好了')
    await top(app).getByText(`共 ${count} 种商品`).waitFor()
  }
  await sees(app, '账面数量只含已审核的单据，请先审核进货、销售、退货和调拨单')
  await pickIn(app, '仓库', '杭州总仓')
  await tick('A3复印纸 70g', 1)
  await top(app).getByText('单位：箱').click()
  // The number typed equals the book quantity on purpose. It must still be remembered as typed, so
  // that it stays 6 when another warehouse's books say 3.
  await box(app, '实际数量').tap()
  await page.keyboard.type('6') // as the books say
  await tap(app, '确定')
  await tick('订书机 12号', 2)
  await tick('桌面计算器', 3)
  await top(app).getByText('单位：台').click()
  // An emptied count is taken as 0, not as the book quantity.
  await box(app, '实际数量').fill('')
  await sees(app, '账面数量：330，实际数量：0')
  await sheet(app).getByRole('button', { name: '删除' }).click()
  await said(app, '已删除')
  await top(app).getByText('共 2 种商品').waitFor()

  // The first warehouse's answer is kept back until the second one's has been shown. When it
  // finally arrives it is out of date and must change nothing: the typed line stays at 3 and 6,
  // the untouched one at 50 and 50.
  const late = await delayAnswer(app, 'InventoryList')
  await pickIn(app, '仓库', '苏州分仓')
  await late.given
  await pickIn(app, '仓库', '城西门店')
  await sees(app, '账面数量：3，实际数量：6')
  late.go()
  await app.settled()
  await sees(app, '账面数量：50，实际数量：50')
  await sees(app, '账面数量：3，实际数量：6')
  // Leaves only the articles with stock in the answer and cuts the total to match. An article
  // missing from the answer must then be shown with a book quantity of 0, and an untouched count
  // follows it to 0.
  async function nameOnlyHeld(call: Route) {
    const response = await call.fetch()
    const { rows } = (await response.json()) as { rows: { paperquantity: number }[] }
    const held = rows.filter(({ paperquantity }) => paperquantity)
    await call.fulfill({ response, json: { rows: held, total: held.length } })
  }
  // Applies to one request only, so later reads get full answers again.
  await bend(app, '**/InventoryList', nameOnlyHeld, { times: 1 })
  await pickIn(app, '仓库', '苏州分仓')
  await sees(app, '账面数量：0，实际数量：0')
  await app.settled()

  await tap(app, '业务日期与经手人')
  await tap(app, /^业务日期 /)
  await take(app, '11日')
  await tap(app, '确定')
  await sheet(app).waitFor({ state: 'detached' })
  const question = '账面数量为当前库存，不是业务日期当天的库存，是否继续？'
  await tap(app, '确定')
  // Declining stops the submission; the single create request expected at the end proves that none
  // was sent here.
  await agree(app, question, '取消')

  await top(app).getByText('A3复印纸 70g').click()
  await box(app, '实际数量').fill('0')
  await tap(app, '确定')
  await sheet(app).waitFor({ state: 'detached' })
  // The read for the new warehouse fails, so the lines still carry the previous warehouse's books.
  // Submitting reads the books again, finds both lines changed and lists them instead of saving.
  app.service.refuse('InventoryList', '系统繁忙')
  await pickIn(app, '仓库', '城西门店')
  await said(app, '系统繁忙')
  await tap(app, '确定')
  await agree(app, question)
  await agree(app, '以下账面数量已变动，请核对：\nA3复印纸 70g\n订书机 12号')
  await sees(app, '账面数量：50，实际数量：50')
  // The books are brought up to date, while the typed 0 is kept; zero counts as a typed number and
  // not as a blank.
  await sees(app, '账面数量：3，实际数量：0')
  await pickIn(app, '仓库', '苏州分仓')
  await app.settled()

  const changed = await delayAnswer(app, 'InventoryList')
  await pickIn(app, '仓库', '城西门店')
  await changed.given
  // Set only after the warehouse's own read is under way, so that it holds the read made by the
  // submission. The two can then be released one after the other.
  const checked = app.service.hold('InventoryList')
  await tap(app, '确定')
  await agree(app, question)
  await page.getByRole('status').getByText('正在提交...').waitFor()
  // The warehouse's answer comes in while the submission is waiting. The check released next finds
  // the same books, so the bill is saved without a notice of changes.
  changed.go()
  await sees(app, '账面数量：3，实际数量：0')
  checked()
  await said(app, '添加成功')
  expect(wireTo(app, 'InventoryCheck/create')).toMatchObject([
    {
      ...{ ServiceDate: '2026-05-11', WarehouseId: 2 },
      Detail: [
        { PaperQuantity: 3, ActualQuantity: 0 },
        { PaperQuantity: 50, ActualQuantity: 50 },
      ],
    },
  ])
})

test('the transfers are this month’s until they are filtered; a rejected one offers nothing more', async () => {
  const app = await openApp({ at: 'pages/psi/InventoryAllocation/list/list' })
  await top(app).getByText('未审核').first().click()
  await tap(app, '驳回')
  // The ampersand shows that the reason reaches the service and comes back as one piece of text.
  await app.page.getByPlaceholder('请输入驳回原因').fill('数量不对 & 仓库不对')
  await tap(app, '发送')
  await said(app, '驳回成功')
  await top(app).getByText('数量不对 & 仓库不对').waitFor()
  await top(app).getByText('已驳回').waitFor()
  // count() does not wait, so the rejected state has to be on screen first.
  expect(await top(app).getByRole('button', { name: '审核' }).count()).toBe(0)
  await back(app)

  await filterBy(app, async () => {
    // Choosing all dates removes both date fields from the request, as the last recorded one
    // shows.
    await app.page.getByRole('group', { name: '业务日期' }).getByRole('button', { name: '全部' }).click()
    await pickIn(app, '调入仓库', '城西门店')
    await pickIn(app, '状态', '已驳回')
  })
  await expect.poll(() => rowsOf(app)).toEqual(['[转出]杭州总仓 - [转入]城西门店 已驳回 吴国栋 2026-05-12'])
  const lists = wireTo(app, 'InventoryAllocation/list')
  expect([lists[0], lists.at(-1)]).toEqual([
    { offset: 0, PageSize: 15, ServiceDate1: '2026-05-01', ServiceDate2: '2026-05-31' },
    { offset: 0, PageSize: 15, key: '', SearchType: 3, RetrunAllField: true, WarehouseInId: 2, isok: true },
  ])
})

test('the lock turns only when the service agrees; while it is on, nothing is moved and "+" is gone', async () => {
  const app = await openApp({ at: 'pages/psi/InventoryCheck/list/list' })
  const { page, service } = app
  const add = page.getByRole('button', { name: '新建' })
  // Goes through one question and waits for the given answer, which may be a refusal.
  async function turn(button: string, question: string, answer: string) {
    await tap(app, button)
    await page.getByText(question).waitFor()
    await tap(app, '确定')
    await said(app, answer)
  }
  await top(app).locator('b', { hasText: '有盈亏' }).first().waitFor()
  service.refuse('LockToggle', '系统繁忙')
  await turn('锁定', '锁定后无法进行出入库操作', '系统繁忙')
  // A refused lock must leave the page as it was, with the button for a new count still there.
  expect(await add.count()).toBe(1)
  await turn('锁定', '锁定后无法进行出入库操作', '锁定成功')
  expect(await add.count()).toBe(0)

  await go(app, 'pages/psi/InventoryAllocation/views/views?id=1')
  // The lock is enforced by the service: the transfer still offers its review, and the answer
  // turns it down.
  await turn('审核', '确定审核该单据？', '库存已锁定，无法进行出入库操作')
  await back(app)
  await isAt(app, 'psi/InventoryCheck/list/list')
  await turn('解锁', '解锁后无法进行盘点，是否继续？', '解锁成功')
  await add.waitFor()
  // The refused attempt is recorded too, hence two requests to lock and one to unlock.
  expect(wireTo(app, 'LockToggle')).toEqual([{ isLock: 'true' }, { isLock: 'true' }, { isLock: 'false' }])
})

test('the chooser reads on at the end of either column, and puts a late type under its own top-level type', async () => {
  const app = await openApp({ at: 'pages/psi/sales/create/create' })
  const [{ goodsTypes }] = app.service.companies
  const [first] = goodsTypes.rows
  // Fills the list up to 22 types, the last named 分类21. The child added next is the 23rd, so it
  // comes with the second page of twenty although its parent was on the first.
  for (let i = goodsTypes.rows.length; i < 22; i++) goodsTypes.add({ ...first, name: `分类${i}` })
  goodsTypes.add({ ...first, pid: first.id, name: '修正用品' })
  await top(app).getByText('杭州总仓').waitFor()
  await tap(app, '选择商品')

  const types = sheet(app).getByRole('navigation', { name: '商品分类' }).getByRole('button')
  // Index 0 is the button for all types, so index 20 is the last type of the first page; reaching
  // it asks for offset 20.
  await types.nth(20).scrollIntoViewIfNeeded()
  await expect
    .poll(async () => (await types.allInnerTexts()).join(' '))
    .toMatch(/^全部 办公文具 .*修正用品 办公用纸 .*分类21$/)
  expect(wireTo(app, 'goodstype/list')).toEqual([0, 20].map((offset) => ({ offset, PageSize: 20 })))

  // The fifteenth article ends the first page of goods, and showing it asks for offset 15.
  await sheet(app).getByRole('group').nth(14).scrollIntoViewIfNeeded()
  await article(app, '碎纸机').waitFor()
  expect(wireTo(app, 'InventoryList').at(-1)).toEqual({
    key: '',
    offset: 15,
    PageSize: 15,
    GoodsTypeIds: '',
    WarehouseId: 1,
    Open: true,
  })
})
