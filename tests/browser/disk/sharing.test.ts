/*
 * Checks how folders and links of the disk are shared, mostly from two sides: what the page of one
 * user does, and what another user, a visitor or the service then sees. `join` gives a second user
 * a browser context of their own, so both act at the same time on one service. Other changes from
 * outside go through `meanwhile`, and `sentTo` shows what the page has really sent. Many steps
 * build on the ones before, for example on a list that was read before something was deleted.
 */
import { expect, onTestFinished, test } from 'vitest'
import { now, openApp, watchProblems, type App } from '../app'
import { agree, answerChooser, firstTap, leftThePhone, sentTo, tap, top } from '../steps'
import { act, add, at, meanwhile, names, tapText, tick } from './steps'

/** Another phone with the same service. */
async function join({ page: first, service, context }: App, as: string) {
  // A context of its own has its own storage; a second tab of the first one would share its
  // sign-in.
  const other = await context.browser()!.newContext({ viewport: { width: 360, height: 640 }, reducedMotion: 'reduce' })
  const page = await other.newPage()
  await page.clock.setSystemTime(now)
  const problems = watchProblems(page)
  // Registered for the running test, so `join` has to be called from within one. Problems on the
  // second page fail that test even when its steps pass.
  onTestFinished(async () => {
    await other.close()
    expect(problems).toEqual([])
  })
  // The init script runs before the page's own scripts, so the app starts with this user's record
  // and no sign-in form is needed.
  await page.addInitScript((record) => {
    localStorage.setItem('launchFlag', 'true')
    localStorage.setItem('StaffData', JSON.stringify(record))
  }, service.signIn(as))
  await page.goto(`${new URL(first.url()).origin}/#/${at}`)
  return page
}

test('a folder is made, filled, shared and deleted by one user while another may only read it', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  // `&`, `#`, `%` and the space have a meaning in URLs, so a name that isn't encoded would go
  // wrong on the way.
  const name = '投标&报价 #1 “100%”'
  await add(page, '新建文件夹')
  await tap(page, '保存')
  await page.getByText('请输入文件夹名称').waitFor()
  await page.getByPlaceholder('请输入文件夹名称').fill(name)
  await tap(page, '添加成员')
  await tapText(page, '王磊')
  await tap(page, '确定')
  await tap(page, '保存')
  await tapText(page, name)
  await top(page).getByText('暂无数据').waitFor()

  // what is added shows, although a search has just found nothing; the first try breaks off half-way
  await page.getByPlaceholder('搜索').last().fill('合同')
  service.lose('storage/object')
  await answerChooser(page, () => add(page, '拍照'), {
    name: '现场#1.png',
    mimeType: 'image/png',
    buffer: Buffer.from('picture'),
  })
  await page.getByText('上传失败', { exact: true }).waitFor()
  // A failed upload leaves no row behind, and the retry sends the same picture without another
  // choice of file.
  expect(await names(page)).toEqual([])
  await tap(page, '重试')
  await expect.poll(() => names(page)).toEqual(['现场#1.png'])
  await add(page, '图片与视频')
  expect(await page.getByRole('dialog').getByRole('button').allInnerTexts()).toEqual(['照片', '视频', '取消'])
  await tap(page, '取消')

  await tick(page, '现场#1.png')
  await tap(page, '外链')
  await page.getByPlaceholder('空表示无密码').fill('8866')
  await tap(page, '确定')
  await page.getByText(/\/share\/\S+/).waitFor()
  expect(sentTo(app, 'netdiskshare/create')).toMatchObject([{ action: 'create', endtime: '', pass: '8866' }])
  await tap(page, '关闭')

  const reader = await join(app, '13800000003')
  await tapText(reader, name)
  await expect.poll(() => names(reader)).toEqual(['现场#1.png'])
  await tap(reader, '现场#1.png的更多操作')
  // The whole list is compared, so an entry for deleting or editing that turned up for a reader
  // would fail here.
  expect(await reader.getByRole('dialog').getByRole('button').allInnerTexts()).toEqual([
    '收藏',
    '下载',
    '复制到',
    '属性',
    '取消',
  ])
  await tap(reader, '取消')
  await tap(reader, '添加')
  expect(await reader.getByRole('menuitem').allInnerTexts()).toEqual(['外链管理', '我下载的文件', '我的收藏'])
  await tap(reader, '关闭菜单')

  // what has gone leaves the other's list, whatever is tried with it
  await tap(page, '取消')
  await act(page, '现场#1.png', '删除', '确定')
  await page.getByText('删除成功').waitFor()
  // The reader's list was read before the deletion and still has the row; only the refused
  // download takes it away.
  await act(reader, '现场#1.png', '下载')
  await reader.getByText('所选的文件或文件夹已被移动或删除，请刷新后重试').waitFor()
  await expect.poll(() => names(reader)).toEqual([])
  await tap(reader, '全部')

  // The reader has gone back to the top already, so the folder's row there is out of date as well
  // when it is tapped.
  await tap(page, '全部')
  await act(page, name, '删除', '确定')
  await page.getByText('删除成功').waitFor()
  await tapText(reader, name)
  await reader.getByText('该文件夹不存在或已被删除').waitFor()
  await expect.poll(() => names(reader)).not.toContain(name)
})

test('a link lets in whoever has its password, and shows what was last saved until it is ended', async () => {
  const app = await openApp({ at, phone: {} })
  const { page, service, context } = app
  const copied = async () => {
    // What left the phone is listed in order, so the last entry is the one of this tap, and its
    // second part is the text.
    await tap(page, '复制链接')
    return (await leftThePhone(page)).at(-1)![1] as string
  }
  await tick(page, '采购合同')
  const secondTap = await firstTap(page, page.getByRole('button', { name: '外链' }))
  await page.getByPlaceholder('空表示无密码').waitFor()
  await secondTap() // it lands on "确定", and would publish a link without a password
  await page.getByRole('button', { name: /有效期至/ }).click()
  // Confirmed as it opens, the picker gives the current day, 2026-05-12.
  await page.getByRole('dialog', { name: '有效期至' }).getByRole('button', { name: '确定' }).click()
  await page.getByPlaceholder('空表示无密码').fill('8866 ')
  await tap(page, '确定')
  const link = await page.getByText(/\/share\/\S+/).innerText()
  // The password was typed as "8866 " and goes out without the blank.
  expect(sentTo(app, 'netdiskshare/create')).toMatchObject([{ id: 0, endtime: '2026-05-12', pass: '8866' }])
  expect(await copied()).toBe(`链接：${link} 密码：8866`)
  await tap(page, '取消分享')
  await agree(page, '确定取消此分享吗？', '不取消')
  await tap(page, '关闭')

  // Posts the form straight to the link, without the app, so it shows what the service itself lets
  // a visitor have.
  const visit = async (pass: string) => (await context.request.post(link, { form: { pass } })).text()
  expect(await visit('8867')).not.toContain('下载')
  expect(await visit('8866')).toContain('下载')

  // closed before the answer came
  await tap(page, '取消')
  await add(page, '外链管理')
  await top(page).getByText('有效期至：2026-05-12').click()
  await tap(page, '设置分享')
  await page.getByPlaceholder('空表示无密码').fill('')
  await tap(page, '清空')
  // The answer is held so that the dialog can be left while the change is under way. The list
  // behind it must still take the change over once the answer comes.
  const edit = service.hold('netdiskshare/edit')
  await tap(page, '确定')
  await page.getByText('正在提交...').waitFor()
  await page.goBack() // lifts the cover
  await page.goBack()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  edit()
  await top(page).getByText('有效期至：2026-05-12').waitFor({ state: 'detached' })
  await tapText(page, '采购合同')
  // With the password gone, the copied text is the bare link, and its address is the same as
  // before the edit.
  expect(await copied()).toBe(link)
  await tap(page, '关闭')

  await tick(page, '采购合同', '销售资料')
  await tap(page, '取消分享')
  await tap(page, '确定')
  // Ending two links at once leaves the third one alone.
  await expect.poll(() => names(page)).toEqual(['员工手册（2026版）.pdf'])
  expect(await visit('')).toContain('该外链不存在或已过期')
})

test('members keep their rights when others join them, also those whom the phone does not know yet', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  // The page has to be loaded before the department is added below; otherwise the phone would
  // already know it.
  await top(page).getByText('销售资料').waitFor()
  const { id: relationid } = service.companies[0].departments.add({ pid: 1, name: '外包组' })
  const settings = meanwhile<{ permissions: object[] }>(app, 'GET dirAttr', { id: 5 })
  settings.permissions.push({ isdepartment: true, relationid, authority: 0 })
  meanwhile(app, 'POST edit', { ...settings, id: 5, type: 1 })
  await act(page, '销售资料', '编辑')
  await tap(page, '添加成员')
  await tapText(page, '陈静')
  await tap(page, '确定')
  await top(page).getByRole('button', { name: /陈静/ }).click()
  await page.getByRole('radio', { name: '读写' }).check()
  await tap(page, '确定')
  await tap(page, '保存')
  await expect.poll(() => sentTo(app, 'netdisk/edit').length).toBe(1)
  // Arrays have to match in length, so exactly these four may be sent. The rights that came from
  // the service go back as numbers, while the one picked from the radios is the text '2'.
  expect(sentTo(app, 'netdisk/edit')[0]).toMatchObject({
    name: '销售资料',
    remarks: '报价、客户往来文件和产品图册',
    permissions: [
      { relation: '销售部', authority: 2 },
      { relation: '财务部', authority: 1 },
      { relation: '外包组', authority: 0 },
      { relation: '陈静', authority: '2' },
    ],
  })
})

test('where the service tells no link, none is shown or copied', async () => {
  const app = await openApp({ at })
  const { page } = app
  await page.route(/netdiskshare\/list/, (route) =>
    route.fulfill({ json: { rows: [{ id: 1, name: '无链接', key: null }], total: 1 } }),
  )
  await add(page, '外链管理')
  await tapText(page, '无链接')
  await page.getByText('分享链接').waitFor()
  expect(await page.getByText('/share/').count()).toBe(0)
  // The button stays in place but disabled, so a text with an empty link can't be copied.
  expect(await page.getByRole('button', { name: '复制链接' }).isDisabled()).toBe(true)
})
