/*
 * Exercises the shared disk: folders, uploads, links, rights, copies with clashing names,
 * favourites and downloads. It has small helpers of its own, which find elements on the topmost
 * page or the newest dialog. Where two people matter, `join` opens a second browser context
 * against the same service. Calls to `service.hold`, `lose` and `refuse` come before the action
 * they affect, and the recorded calls show what was sent.
 */
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { now, openApp, watchProblems, type App } from './app'

const at = 'pages/sys/netDisk/files/files'
/**
 * Opened folders lie over each other as layers, and the last visible one is in front. Without
 * this, names on the pages below would match too.
 */
const top = (page: Page) => page.locator('.layer:visible').last()
const tap = (page: Page, text: string) => top(page).getByText(text, { exact: true }).last().click()
/**
 * Searches the whole page, not just the top layer, and takes the last match, so a button in a
 * dialog added later wins over one of the same name beneath.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()
/**
 * Doesn't wait for rows, so callers poll it whenever the list may still change.
 */
const names = (page: Page) => top(page).locator('.row .first').allInnerTexts()
/**
 * Opens the item's menu and presses the buttons in turn. A deletion needs two, 删除 and then 确定.
 */
async function act(page: Page, item: string, ...actions: string[]) {
  await press(page, `${item}的更多操作`)
  for (const action of actions) await press(page, action)
}
async function add(page: Page, entry: string) {
  await press(page, '添加')
  await page.getByRole('menuitem', { name: entry }).click()
}
async function choose(page: Page, ...items: string[]) {
  await press(page, '多选')
  for (const item of items) await tap(page, item)
}
/** Another phone with the same service. */
async function join({ page: first, service, context }: App, as: string) {
  // A context of its own has separate storage, so both users can be signed in at the same time.
  const other = await context.browser()!.newContext({ viewport: { width: 360, height: 640 }, reducedMotion: 'reduce' })
  const page = await other.newPage()
  await page.clock.setFixedTime(now)
  const problems = watchProblems(page)
  // Runs after the test body. Errors on the second page would otherwise go unnoticed, since
  // nothing else looks at them.
  onTestFinished(async () => {
    await other.close()
    expect(problems).toEqual([])
  })
  // Runs before the app's scripts, which therefore find a signed-in user. The function is executed
  // in the browser and can't see variables from here, so the record is passed in as an argument.
  await page.addInitScript((record) => {
    localStorage.setItem('launchFlag', 'true')
    localStorage.setItem('StaffData', JSON.stringify(record))
  }, service.signIn(as))
  await page.goto(`${new URL(first.url()).origin}/#/${at}`)
  return page
}
/**
 * Compares the end of the route in lower case, so `route` must be given in lower case; a capital
 * letter in it would match nothing.
 */
const sentTo = ({ service }: App, route: string) =>
  service.calls.filter((call) => call.route.toLowerCase().endsWith(route)).map(({ sent }) => sent)

test('a folder is made, filled, shared and deleted by one user while another may only read it', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  // Characters with a meaning in addresses, such as `&`, `#` and `%`, must survive being sent,
  // shown and opened.
  const name = '投标&报价 #1 “100%”'
  await add(page, '新建文件夹')
  await press(page, '保存')
  await page.getByText('请输入文件夹名称').waitFor()
  await page.getByPlaceholder('请输入文件夹名称').fill(name)
  await press(page, '添加成员')
  await tap(page, '王磊')
  await press(page, '确定')
  await press(page, '保存')
  await tap(page, name)
  await top(page).getByText('暂无数据').waitFor()

  // the first try breaks off half-way
  service.lose('storage/object')
  // The wait for the file chooser has to start before the tap that opens it, or the event could be
  // missed.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), add(page, '拍照')])
  await chooser.setFiles({ name: '现场#1.png', mimeType: 'image/png', buffer: Buffer.from('picture') })
  await page.getByText('上传失败', { exact: true }).waitFor()
  // A broken upload must not leave an entry behind. The retry then adds the file once, without
  // asking for it again.
  expect(await names(page)).toEqual([])
  await press(page, '重试')
  await expect.poll(() => names(page)).toEqual(['现场#1.png'])

  await choose(page, '现场#1.png')
  await press(page, '外链')
  await page.getByPlaceholder('空表示无密码').fill('8866')
  await press(page, '确定')
  await page.getByText(/\/share\/\S+/).waitFor()
  expect(sentTo(app, 'netdiskshare/create')).toMatchObject([{ action: 'create', endtime: '', pass: '8866' }])
  await press(page, '关闭')

  const reader = await join(app, '13800000003')
  await tap(reader, name)
  await expect.poll(() => names(reader)).toEqual(['现场#1.png'])
  await press(reader, '现场#1.png的更多操作')
  // The full lists matter: a reader gets no way to delete, rename or share here, and below none to
  // upload or make a folder.
  expect(await reader.locator('.sheet button').allInnerTexts()).toEqual(['收藏', '下载', '复制到', '属性', '取消'])
  await press(reader, '取消')
  await press(reader, '添加')
  expect(await reader.getByRole('menuitem').allInnerTexts()).toEqual(['外链管理', '我下载的文件', '我的收藏'])
  await press(reader, '关闭菜单')

  // what has gone leaves the other's list, whatever is tried with it
  await press(page, '取消')
  await act(page, '现场#1.png', '删除', '确定')
  await page.getByText('删除成功').waitFor()
  // The reader's list is still the old one, so the file can be tapped although it has gone. The
  // failure must bring the message and also refresh the list.
  await act(reader, '现场#1.png', '下载')
  await reader.getByText('所选的文件或文件夹已被移动或删除，请刷新后重试').waitFor()
  await expect.poll(() => names(reader)).toEqual([])
  await press(reader, '全部')

  await press(page, '全部')
  await act(page, name, '删除', '确定')
  await page.getByText('删除成功').waitFor()
  // The same for a whole folder: opening it fails, and its row goes from the reader's list.
  await tap(reader, name)
  await reader.getByText('该文件夹不存在或已被删除').waitFor()
  await expect.poll(() => names(reader)).not.toContain(name)
})

test('names that are taken at the target are settled one kind after the other', async () => {
  const app = await openApp({ at })
  const { page } = app
  const toAlbum = async () => {
    await press(page, '更多')
    await press(page, '复制到')
    await top(page).getByRole('heading', { name: '复制到' }).waitFor()
    await tap(page, '销售资料')
    await tap(page, '产品图册')
    // Waits for the target's content; confirming sooner might copy into the folder shown before
    // it.
    await top(page).getByText('春季新品').waitFor()
    await press(page, '确定')
  }
  await tap(page, '市场活动照片')
  await tap(page, '年会')
  await choose(page, '合影.png', '抽奖.png')
  await toAlbum()
  // the list shows where they went; there they meet themselves
  await expect.poll(() => names(page)).toEqual(['春季新品', '抽奖.png', '合影.png', '价目表.pdf'])
  await choose(page, '春季新品', '抽奖.png', '合影.png', '价目表.pdf')
  await toAlbum()
  await page.getByText('复制文件夹的位置已经包含了同名的文件夹，请选择您的操作：').waitFor()
  // Time stands still during the double click, so both clicks count as one moment however slow the
  // machine is. The second one lands on the question about files and must not answer it.
  await page.clock.pauseAt(now)
  await page.getByRole('button', { name: '跳过' }).dblclick() // once too often: the next question stands there already
  await page.getByText('复制文件的位置已经包含了同名的文件，请选择您的操作：').waitFor()
  // One request for the first copy and one for the second. Skipping the folder sends nothing, and
  // a third would mean that the extra click had been taken as an answer.
  expect(sentTo(app, 'netdisk/copy')).toHaveLength(2)
  await page.clock.resume()
  await press(page, '替换文件')
  // Three files clash. The first was replaced, the second is being asked about, so one remains.
  // With the box ticked, a single answer renames both.
  await page.getByText('为其余的1个重名文件都执行此操作').click()
  await press(page, '自动重命名')
  await expect
    .poll(() => names(page))
    .toEqual(['春季新品', '抽奖.png', '合影.png', '合影(1).png', '价目表.pdf', '价目表(1).pdf'])
  // The kinds of answer go out separately: `2` for the replaced file, then `1` for the two renamed
  // ones. That is why 抽奖.png appears once and the others gain a `(1)`.
  expect(sentTo(app, 'netdisk/copy').slice(-2)).toMatchObject([{ repeattackle: '2' }, { repeattackle: '1' }])
})

test('members keep their rights when others join them', async () => {
  const app = await openApp({ at })
  const { page } = app
  await act(page, '销售资料', '编辑')
  await press(page, '添加成员')
  await tap(page, '陈静')
  await press(page, '确定')
  await top(page).getByRole('button', { name: /陈静/ }).click()
  await page.getByLabel('读写').check()
  await press(page, '确定')
  await press(page, '保存')
  await expect.poll(() => sentTo(app, 'netdisk/edit').length).toBe(1)
  // The rights that were there must be sent back with the new one, as the list replaces nothing by
  // itself. Old entries keep their numbers, while the one just chosen is the string `2`.
  expect(sentTo(app, 'netdisk/edit')[0]).toMatchObject({
    name: '销售资料',
    remarks: '报价、客户往来文件和产品图册',
    permissions: [
      { relation: '销售部', authority: 2 },
      { relation: '财务部', authority: 1 },
      { relation: '陈静', authority: '2' },
    ],
  })
})

test('what follows a folder that could not be opened works on the one that is shown', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  await tap(page, '销售资料')
  await tap(page, '客户资料')
  await top(page).getByText('杭州远航贸易有限公司').waitFor()
  // Makes the next folder fail to open. The new folder made after that must land in the one still
  // on screen, not in the one that was tapped.
  service.lose('netdisk/list')
  await tap(page, '上海明德电子科技有限公司')
  await page.getByText('请求失败').waitFor()
  await add(page, '新建文件夹')
  await page.getByPlaceholder('请输入文件夹名称').fill('苏州金鼎')
  await press(page, '保存')
  await expect.poll(() => names(page)).toContain('苏州金鼎')

  // an upload that ends meanwhile shows the list afresh, but doesn't call the user back
  const [stored, listed] = [service.hold('storage/object'), service.hold('netdisk/list')]
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), add(page, '拍照')])
  await chooser.setFiles({ name: '名片.png', mimeType: 'image/png', buffer: Buffer.from('picture') })
  await page.getByText('名片.png').waitFor()
  // Enters another folder while the upload runs and its own list is held back. The upload ends
  // first, then the list arrives; the refresh that the upload causes must not put the old folder
  // back on screen.
  await tap(page, '上海明德电子科技有限公司')
  stored()
  await page.getByText('名片.png').waitFor({ state: 'detached' })
  listed()
  await expect.poll(() => names(page)).toEqual(['报价单2026-04.xlsx'])
})

test('favourites and downloads list what the user has marked and fetched', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  await tap(page, '公司制度')
  await act(page, '考勤管理制度.docx', '收藏')
  const [saved] = await Promise.all([page.waitForEvent('download'), act(page, '差旅费报销标准.xlsx', '下载')])
  expect(saved.suggestedFilename()).toBe('差旅费报销标准.xlsx')
  await page.getByText('下载成功。').waitFor()

  await add(page, '我下载的文件')
  // The newest entry comes first. An empty list gives `undefined` here, so polling simply goes on
  // until the rows are there.
  await expect.poll(async () => (await names(page))[0]).toBe('差旅费报销标准.xlsx')
  await press(page, '返回')
  await add(page, '我的收藏')
  await expect.poll(async () => (await names(page))[0]).toBe('考勤管理制度.docx')
  await act(page, '考勤管理制度.docx', '取消收藏')
  await expect.poll(async () => (await names(page))[0]).not.toBe('考勤管理制度.docx')
  await tap(page, '销售资料')
  await top(page).getByText('产品图册').waitFor()
  await press(page, '返回')
  // The folder opened a moment ago, but is refused now. After the message a usable list must be on
  // top again.
  service.refuse('netdisk/list', '该文件夹不存在或已被删除')
  await tap(page, '销售资料')
  await page.getByText('该文件夹不存在或已被删除').waitFor()
  await top(page).getByText('公司制度').waitFor()
  await press(page, '返回')

  // A 404 without a message is taken as nothing found: the search shows the empty list.
  service.refuse('netdiskfavorite/list', '', 404)
  await top(page).getByPlaceholder('搜索').fill('手册')
  await top(page).getByText('暂无数据').waitFor()
})
