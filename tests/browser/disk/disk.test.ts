/*
 * Drives the shared disk's phone pages in a real browser and judges them by the names on screen
 * and by the requests the service received. Tests open an app of their own, prepare data straight
 * at the service, then act through visible texts as a user would. Faults and delays are set on the
 * service before the tap that meets them; a held answer comes back as a function that releases it.
 * Where two people matter, a second browser context plays the other phone, so both see one disk
 * but keep separate sign-ins.
 */
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { holdTime, now, openApp, watchProblems, type App } from '../app'
import { answerChooser, asOwner, comeBack, go, leftThePhone, sentTo, tap, top } from '../steps'

const at = 'pages/sys/netDisk/files/files'
/**
 * Exact, so that 项目1 doesn't also match 项目10 or 项目100. The last match is taken where a text stands
 * on the page more than once.
 */
const tapText = (page: Page, text: string) => top(page).getByText(text, { exact: true }).last().click()
/**
 * Reads the rows drawn at this moment, in their order, and doesn't wait for more. Callers poll it
 * when the list is still about to change.
 */
const names = (page: Page) => top(page).locator('.row .first').allInnerTexts()
/**
 * Opens the menu of one row by its label, then taps the actions in the order given: '删除', '确定'
 * deletes and confirms.
 */
async function act(page: Page, item: string, ...actions: string[]) {
  await tap(page, `${item}的更多操作`)
  for (const action of actions) await tap(page, action)
}
/**
 * The same menu also leads to the links, downloads and favourites, so this is used for going there
 * as well as for adding.
 */
async function add(page: Page, entry: string) {
  await tap(page, '添加')
  await page.getByRole('menuitem', { name: entry }).click()
}
/**
 * Leaves the page in selection mode. A test that goes on with single rows has to end that mode
 * first, by '取消' or by an action that closes it.
 */
async function tick(page: Page, ...items: string[]) {
  await tap(page, '多选')
  for (const item of items) await tapText(page, item)
}
/** Another phone with the same service. */
async function join({ page: first, service, context }: App, as: string) {
  // A new context has its own localStorage, so signing in here doesn't replace the first user.
  const other = await context.browser()!.newContext({ viewport: { width: 360, height: 640 }, reducedMotion: 'reduce' })
  const page = await other.newPage()
  await page.clock.setSystemTime(now)
  const problems = watchProblems(page)
  // Registered before the page is loaded, so the context is closed and its problems are checked
  // even when the test fails half-way.
  onTestFinished(async () => {
    await other.close()
    expect(problems).toEqual([])
  })
  // Runs before the app's own scripts on every load, so the app starts out signed in. The record
  // is passed as an argument because the function is sent to the browser and can't reach variables
  // of the test.
  await page.addInitScript((record) => {
    localStorage.setItem('launchFlag', 'true')
    localStorage.setItem('StaffData', JSON.stringify(record))
  }, service.signIn(as))
  await page.goto(`${new URL(first.url()).origin}/#/${at}`)
  return page
}
/** What the owner does on another phone. */
const meanwhile = <Answer>(app: App, route: string, sent: object) =>
  asOwner<Answer>(app, route.replace(' ', ' CloudStorage/netdisk/'), sent)
/** Puts files, and folders whose names end in "/", at a path of the disk. */
function stock(app: App, path: string, items: string[]) {
  // The walk starts at the root, 0, and looks up one name per step: for '招投标/归档' it finds 招投标 in
  // 0, then 归档 inside that. A step that doesn't exist throws, so parents have to be stocked before
  // their children.
  let id = 0
  for (const step of path.split('/'))
    id = meanwhile<{ dir: { id: number; name: string }[] }>(app, 'GET List', { id }).dir.find(
      ({ name }) => name === step,
    )!.id
  for (const name of items) {
    if (name.endsWith('/')) meanwhile(app, 'POST create', { id, name: name.slice(0, -1) })
    else {
      // The folder's id is part of the key, so 标书.txt in two folders makes two entries instead of
      // one overwriting the other. The content is stored before the disk is told of it.
      const savename = `upload/${id}-${name}`
      app.service.companies[0].world.files.set(savename, { name, type: 'text/plain', body: Buffer.from(path) })
      meanwhile(app, 'PUT file', { dirid: id, savename })
    }
  }
}

test('a folder is made, filled, shared and deleted by one user while another may only read it', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  // Blank, &, # and % have a meaning in addresses, so the name only survives if it is encoded
  // wherever it travels.
  const name = '投标&报价 #1 “100%”'
  await add(page, '新建文件夹')
  await tap(page, '保存')
  // This is the refusal of an empty name. getByText doesn't look at placeholders, so the field
  // with the same words can't satisfy it.
  await page.getByText('请输入文件夹名称').waitFor()
  await page.getByPlaceholder('请输入文件夹名称').fill(name)
  await tap(page, '添加成员')
  await tapText(page, '王磊')
  await tap(page, '确定')
  await tap(page, '保存')
  await tapText(page, name)
  await top(page).getByText('暂无数据').waitFor()

  // the first try breaks off half-way
  service.lose('storage/object')
  await answerChooser(page, () => add(page, '拍照'), {
    name: '现场#1.png',
    mimeType: 'image/png',
    buffer: Buffer.from('picture'),
  })
  await page.getByText('上传失败', { exact: true }).waitFor()
  expect(await names(page)).toEqual([])
  // No chooser is answered a second time: the retry has to use the picture that was already
  // picked.
  await tap(page, '重试')
  await expect.poll(() => names(page)).toEqual(['现场#1.png'])

  await tick(page, '现场#1.png')
  await tap(page, '外链')
  await page.getByPlaceholder('空表示无密码').fill('8866')
  await tap(page, '确定')
  await page.getByText(/\/share\/\S+/).waitFor()
  // A date that was never chosen goes out as an empty text.
  expect(sentTo(app, 'netdiskshare/create')).toMatchObject([{ action: 'create', endtime: '', pass: '8866' }])
  await tap(page, '关闭')

  const reader = await join(app, '13800000003')
  await tapText(reader, name)
  await expect.poll(() => names(reader)).toEqual(['现场#1.png'])
  await tap(reader, '现场#1.png的更多操作')
  // The full list is compared, so the test fails as soon as a reader is offered renaming, moving,
  // deleting or sharing.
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
  // The reader's list was drawn before the deletion and still has the row, so the service is the
  // one to refuse.
  await act(reader, '现场#1.png', '下载')
  await reader.getByText('所选的文件或文件夹已被移动或删除，请刷新后重试').waitFor()
  await expect.poll(() => names(reader)).toEqual([])
  // Goes up while the folder still exists, so that its row is there to be tapped after the owner
  // has deleted it.
  await tap(reader, '全部')

  await tap(page, '全部')
  await act(page, name, '删除', '确定')
  await page.getByText('删除成功').waitFor()
  await tapText(reader, name)
  await reader.getByText('该文件夹不存在或已被删除').waitFor()
  await expect.poll(() => names(reader)).not.toContain(name)
})

test('names that are taken at the target are settled one kind after the other', async () => {
  const app = await openApp({ at })
  const { page } = app
  // The heading is awaited first because the target page lists folders by the same names as the
  // page below it. Waiting for 春季新品 makes sure the album is open before '确定' takes it as the
  // target.
  const toAlbum = async () => {
    await tap(page, '更多')
    await tap(page, '复制到')
    await top(page).getByRole('heading', { name: '复制到' }).waitFor()
    await tapText(page, '销售资料')
    await tapText(page, '产品图册')
    await top(page).getByText('春季新品').waitFor()
    await tap(page, '确定')
  }
  await tapText(page, '市场活动照片')
  await tapText(page, '年会')
  await tick(page, '合影.png', '抽奖.png')
  await toAlbum()
  // the list shows where they went; there they meet themselves
  await expect.poll(() => names(page)).toEqual(['春季新品', '抽奖.png', '合影.png', '价目表.pdf'])
  // Copying the album's content into the album makes everything clash: one folder and three files.
  await tick(page, '春季新品', '抽奖.png', '合影.png', '价目表.pdf')
  await toAlbum()
  await page.getByText('复制文件夹的位置已经包含了同名的文件夹，请选择您的操作：').waitFor()
  const letTimeGo = await holdTime(page)
  await page.getByRole('button', { name: '跳过' }).dblclick() // once too often: the next question stands there already
  await page.getByText('复制文件的位置已经包含了同名的文件，请选择您的操作：').waitFor()
  // One request for each of the two copies begun. Skipping the folder sent nothing more, and the
  // second click didn't answer the question about files.
  expect(sentTo(app, 'netdisk/copy')).toHaveLength(2)
  await letTimeGo()
  await tap(page, '替换文件')
  // Three files clash. 抽奖.png has just been replaced, the question now stands at the second file,
  // and one more is left after it. With the box ticked, '自动重命名' covers both, so two names with (1)
  // appear and none for 抽奖.png.
  await page.getByText('为其余的1个重名文件都执行此操作').click()
  await tap(page, '自动重命名')
  await expect
    .poll(() => names(page))
    .toEqual(['春季新品', '抽奖.png', '合影.png', '合影(1).png', '价目表.pdf', '价目表(1).pdf'])
  // Replacing is sent as '2' and renaming as '1', in the order the questions were answered.
  expect(sentTo(app, 'netdisk/copy').slice(-2)).toMatchObject([{ repeattackle: '2' }, { repeattackle: '1' }])
})

test('a move is seen through: the back key waits for it, and skipping all folders leads on to the files', async () => {
  const app = await openApp({ at, as: '13800000003' })
  const { page, service } = app
  // These stand in both folders and clash when moved. 回执.txt exists only at the source and moves
  // without a question.
  const twins = ['一标段/', '二标段/', '标书.txt', '清单.txt']
  stock(app, '招投标', [...twins, '归档/', '回执.txt'])
  stock(app, '招投标/归档', twins)
  await tapText(page, '招投标')
  await top(page).getByText('归档').waitFor()
  await tick(page, '一标段', '二标段', '标书.txt', '清单.txt', '回执.txt')
  await tap(page, '更多')
  await tap(page, '移动到')
  await top(page).getByRole('heading', { name: '移动到' }).waitFor()
  await tapText(page, '公司制度')
  await top(page).getByText('历年版本').waitFor()
  await tap(page, '新建文件夹')
  // Without the right to write there, neither a new folder nor the move is accepted, and the
  // target page stays open for another choice.
  await page.getByText('无读写权限。').waitFor()
  await tap(page, '确定')
  await page.getByText('您没有该文件夹的读写权限').waitFor()

  for (const step of ['全部', '招投标', '归档']) await tapText(page, step)
  // 归档 is also the name of a row, so only the marked step of the path proves that the folder has
  // been entered. Confirming earlier could still aim at 招投标.
  await top(page).locator('[aria-current]').getByText('归档').waitFor()
  // Held before the tap, so that going back surely happens while the move is unanswered. The
  // questions must still come up afterwards.
  const answer = service.hold('netdisk/move')
  await tap(page, '确定')
  await page.goBack()
  answer()
  await page.getByText('为其余的1个重名文件夹都执行此操作').click()
  await tap(page, '跳过')
  await page.getByText('为其余的1个重名文件都执行此操作').click()
  await tap(page, '替换文件')
  await expect.poll(() => names(page)).toEqual(['二标段', '一标段', '标书.txt', '回执.txt', '清单.txt'])
  // The array's length is compared too: after the first two requests exactly one follows, and it
  // carries both clashing files at once.
  expect(sentTo(app, 'netdisk/move').slice(2)).toMatchObject([
    { fileids: expect.stringMatching(/^\d+,\d+$/), repeattackle: '2' },
  ])
  // The skipped folders are still at the source, while the three files have left it.
  await tap(page, '招投标')
  await expect.poll(() => names(page)).toEqual(['二标段', '归档', '一标段'])
})

test('a link lets in whoever has its password, and shows what was last saved until it is ended', async () => {
  const app = await openApp({ at, phone: {} })
  const { page, service, context } = app
  const copied = async () => {
    await tap(page, '复制链接')
    // Takes the newest record of what was handed to the phone, so an earlier copy can't be
    // mistaken for this one.
    return (await leftThePhone(page)).at(-1)![1] as string
  }
  await tick(page, '采购合同')
  const letTimeGo = await holdTime(page)
  await tap(page, '外链')
  expect(await page.getByRole('button', { name: '确定' }).isDisabled()).toBe(true) // a double tap publishes nothing
  await letTimeGo()
  await page.getByRole('button', { name: /有效期至/ }).click()
  await page.getByRole('dialog', { name: '有效期至' }).getByRole('button', { name: '确定' }).click()
  // The blank at the end is dropped: '8866 ' is sent as '8866'.
  await page.getByPlaceholder('空表示无密码').fill('8866 ')
  await tap(page, '确定')
  const link = await page.getByText(/\/share\/\S+/).innerText()
  expect(sentTo(app, 'netdiskshare/create')).toMatchObject([{ id: 0, endtime: '2026-05-12', pass: '8866' }])
  // With a password the copied text names both. Once the password is removed, the bare link is
  // copied, as checked further down.
  expect(await copied()).toBe(`链接：${link} 密码：8866`)
  await tap(page, '取消分享')
  // Declining the question keeps the link alive, which the visits below depend on.
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  await tap(page, '关闭')

  // Posts the password as a visitor's form would, without going through the app's pages.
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
  // The answer is held until the dialog has been closed by the back key. The change must still
  // reach the list, where the old date then disappears.
  const edit = service.hold('netdiskshare/edit')
  await tap(page, '确定')
  await page.goBack()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  edit()
  await top(page).getByText('有效期至：2026-05-12').waitFor({ state: 'detached' })
  await tapText(page, '采购合同')
  expect(await copied()).toBe(link)
  await tap(page, '关闭')

  await tick(page, '采购合同', '销售资料')
  await tap(page, '取消分享')
  await tap(page, '确定')
  await expect.poll(() => names(page)).toEqual(['员工手册（2026版）.pdf'])
  // Tried with an empty password, since the link no longer had one when it was ended.
  expect(await visit('')).toContain('该外链不存在或已过期')
})

test('a file is renamed without its extension, a refused name stays to be mended, the attributes follow', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  stock(app, '招投标', ['report.final.pdf'])
  await tapText(page, '招投标')
  await act(page, 'report.final.pdf', '重命名')
  const field = page.getByPlaceholder('请输入文件名称')
  // Only the last extension is left out, so the dot inside report.final stays.
  expect(await field.inputValue()).toBe('report.final')
  await field.fill('长'.repeat(200))
  await tap(page, '保存')
  await page.getByText('名称不能超过100个字符').waitFor()
  // The refused text is kept whole, all 200 characters, so the user can shorten it instead of
  // typing it again.
  expect(await field.inputValue()).toHaveLength(200)
  await field.fill(`"A&B" #2 50%`)
  await tap(page, '保存')
  // The extension wasn't typed, yet the row has it: saving puts .pdf back.
  await act(page, `"A&B" #2 50%.pdf`, '属性')
  await top(page).getByText('下载记录').waitFor()

  // back from another app
  meanwhile(app, 'GET down', { dirids: sentTo(app, 'netdisk/list').at(-1)!.id })
  await comeBack(page)
  await top(page).getByText('暂无数据').waitFor({ state: 'detached' })
  service.refuse('netdisk/fileAttr', '文件已被删除')
  await comeBack(page)
  await page.getByText('文件已被删除').waitFor()
})

test('a large folder is drawn as it is scrolled, entered at its top and found again as it was left', async () => {
  const app = await openApp({ at })
  const { page } = app
  const numbered = (word: string) => Array.from({ length: 100 }, (_, i) => `${word}${i + 1}/`)
  stock(app, '招投标', numbered('项目'))
  stock(app, '招投标/项目100', numbered('图纸'))
  // Judges by the upper edge alone: a row counts when that edge lies inside the window.
  const inSight = async (name: string) => {
    const { y } = (await top(page).getByText(name, { exact: true }).boundingBox())!
    return y > 0 && y < page.viewportSize()!.height
  }
  await tapText(page, '招投标')
  await top(page).getByText('项目1', { exact: true }).waitFor()
  expect(await names(page)).not.toContain('项目100')
  await expect
    .poll(async () => {
      // Bringing the last drawn row into view makes further rows appear, so polling goes on
      // downwards until all 100 are there.
      await top(page).locator('.row').last().scrollIntoViewIfNeeded()
      return names(page)
    })
    .toHaveLength(100)
  await tapText(page, '项目100')
  // The list above was scrolled to its end, but the new folder must not inherit that position.
  expect(await inSight('图纸1')).toBe(true)
  await tap(page, '招投标')
  await top(page).getByText('项目99').waitFor()
  // Going back restores the earlier position; from the top, the hundredth row would be out of
  // sight.
  expect(await inSight('项目100')).toBe(true)
})

test('members keep their rights when others join them, also those whom the phone does not know yet', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  // The page is up before the department is created, so what it has loaded by then can't include
  // it.
  await top(page).getByText('销售资料').waitFor()
  const { id: relationid } = service.companies[0].departments.add({ pid: 1, name: '外包组' })
  const settings = meanwhile<{ permissions: object[] }>(app, 'GET dirAttr', { id: 5 })
  settings.permissions.push({ isdepartment: true, relationid, authority: 0 })
  // The complete settings are sent back with one entry added, so the rights already given stay as
  // they were.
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
  // The new member's right comes from the radio button and is a text, '2', while the untouched
  // rights keep their numbers. Order and number of the entries are compared as well.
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

test('what follows a folder that could not be opened works on the one that is shown', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  await tapText(page, '销售资料')
  await tapText(page, '客户资料')
  await top(page).getByText('杭州远航贸易有限公司').waitFor()
  service.lose('netdisk/list')
  await tapText(page, '上海明德电子科技有限公司')
  await page.getByText('请求失败').waitFor()
  // Opening the customer's folder failed, so 客户资料 is still shown and the new folder has to land
  // there.
  await add(page, '新建文件夹')
  await page.getByPlaceholder('请输入文件夹名称').fill('苏州金鼎')
  await tap(page, '保存')
  await expect.poll(() => names(page)).toContain('苏州金鼎')

  // an upload that ends meanwhile shows the list afresh, but doesn't call the user back
  const [stored, listed] = [service.hold('storage/object'), service.hold('netdisk/list')]
  await answerChooser(page, () => add(page, '拍照'), {
    name: '名片.png',
    mimeType: 'image/png',
    buffer: Buffer.from('picture'),
  })
  await page.getByText('名片.png').waitFor()
  await tapText(page, '上海明德电子科技有限公司')
  // The upload ends while the tapped folder is still waiting for its list. The refresh that
  // follows must not pull the user back to the folder of the upload.
  stored()
  await page.getByText('名片.png').waitFor({ state: 'detached' })
  listed()
  await expect.poll(() => names(page)).toEqual(['报价单2026-04.xlsx'])
})

test('favourites and downloads list what the user has marked and fetched', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  await tapText(page, '公司制度')
  await act(page, '考勤管理制度.docx', '收藏')
  // The wait for the download starts together with the taps; started after them, it could miss the
  // event.
  const [saved] = await Promise.all([page.waitForEvent('download'), act(page, '差旅费报销标准.xlsx', '下载')])
  expect(saved.suggestedFilename()).toBe('差旅费报销标准.xlsx')
  await page.getByText('下载成功。').waitFor()

  await add(page, '我下载的文件')
  // The latest entry stands first, so only the first name is compared.
  await expect.poll(async () => (await names(page))[0]).toBe('差旅费报销标准.xlsx')
  await tap(page, '返回')
  await add(page, '我的收藏')
  await expect.poll(async () => (await names(page))[0]).toBe('考勤管理制度.docx')
  await act(page, '考勤管理制度.docx', '取消收藏')
  await expect.poll(async () => (await names(page))[0]).not.toBe('考勤管理制度.docx')
  await tapText(page, '销售资料')
  await top(page).getByText('产品图册').waitFor()
  await tap(page, '返回')
  service.refuse('netdisk/list', '该文件夹不存在或已被删除')
  await tapText(page, '销售资料')
  await page.getByText('该文件夹不存在或已被删除').waitFor()
  await top(page).getByText('公司制度').waitFor()
  await tap(page, '返回')

  service.refuse('netdiskfavorite/list', '', 404)
  // Searching asks for the favourites again, and a 404 is shown as an empty list.
  await top(page).getByPlaceholder('搜索').fill('手册')
  await top(page).getByText('暂无数据').waitFor()
})

test('a file without a type is still deleted as a file, and an archive at "//host/…" is saved', async () => {
  const app = await openApp({ phone: {} })
  const { page, service } = app
  // The folder and the file share the id 1, and the file has no type. Only the list an entry came
  // from tells which of the two it is.
  const listing = {
    path: [],
    dirpath: [],
    readwrite: true,
    dir: [{ id: 1, name: '旧资料' }],
    file: [{ id: 1, name: 'README', mimetype: null }],
  }
  await page.route(/netdisk\/List/, (route) => route.fulfill({ json: listing }))
  await page.route(/netdisk\/delete/, (route) => route.fulfill({ json: true }))
  // Cutting five characters takes 'http:' off the address and leaves '//host/a.zip', which has no
  // scheme of its own.
  await page.route(/netdisk\/down/, (route) => route.fulfill({ json: { urlorid: `${service.url.slice(5)}/a.zip` } }))
  await page.route('**/a.zip', (route) => route.fulfill({ body: 'zip' }))
  await page.waitForURL(/news/)
  await go(app, at)
  await tick(page, 'README', '旧资料')
  await tap(page, '下载')
  await page.getByText('下载成功。').waitFor()

  // Reloading ends the selection, while the routes set on the page stay in force.
  await page.reload()
  // Waiting begins before the tap, so the request can't slip by.
  const deleted = page.waitForRequest(/netdisk\/delete/)
  await act(page, 'README', '删除', '确定')
  expect(new URL((await deleted).url()).search).toBe('?pid=0&dirids=&fileids=1')
})
