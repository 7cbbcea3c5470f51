/*
 * Checks what the disk's pages show when folders are opened, renamed in, scrolled, marked and
 * downloaded, also when answers are late, lost or in another form than usual. Content is put
 * straight on the disk, and the page is then used by its visible texts. Faults, delays and altered
 * answers are set up before the tap that sends the request. Waiting for the app to settle matters
 * where a check would otherwise pass before a late answer had its chance to do harm.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { answerChooser, bend, comeBack, delayCode, go, liftCover, sendTexts, sentTo, tap, top } from '../steps'
import { act, add, at, meanwhile, names, putOnDisk, tapText, tick } from './steps'

test('a file is renamed without its extension, a refused name stays to be mended, the attributes follow', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  putOnDisk(app, '招投标', ['report.final.pdf'])
  await tapText(page, '招投标')
  await act(page, 'report.final.pdf', '重命名')
  const field = page.getByPlaceholder('请输入文件名称')
  expect(await field.inputValue()).toBe('report.final')
  await field.fill('长'.repeat(200))
  await tap(page, '保存')
  await page.getByText('名称不能超过100个字符').waitFor()
  expect(await field.inputValue()).toHaveLength(200)
  // Quotes, &, # and % must come through saving unchanged, and the extension is added again
  // without being typed.
  await field.fill(`"A&B" #2 50%`)
  await tap(page, '保存')
  await act(page, `"A&B" #2 50%.pdf`, '属性')
  await top(page).getByText('下载记录').waitFor()

  // back from another app
  meanwhile(app, 'GET down', { dirids: sentTo(app, 'netdisk/list').at(-1)!.id })
  await comeBack(page)
  await top(page).getByText('暂无数据').waitFor({ state: 'detached' })
  // Set before the user returns, because coming back is what asks for the attributes again.
  service.refuse('netdisk/fileAttr', '文件已被删除')
  await comeBack(page)
  await page.getByText('文件已被删除').waitFor()
})

test('a large folder is drawn as it is scrolled, entered at its top and found again as it was left, also while ids come as texts', async () => {
  const app = await openApp({ at })
  // In force before the folders are opened, so entering, scrolling and returning all have to work
  // with such ids.
  await sendTexts(app)
  const { page } = app
  const numbered = (word: string) => Array.from({ length: 100 }, (_, i) => `${word}${i + 1}/`)
  putOnDisk(app, '招投标', numbered('项目'))
  putOnDisk(app, '招投标/项目100', numbered('图纸'))
  const inSight = async (name: string) => {
    const { y } = (await top(page).getByText(name, { exact: true }).boundingBox())!
    return y > 0 && y < page.viewportSize()!.height
  }
  await tapText(page, '招投标')
  await top(page).getByText('项目1', { exact: true }).waitFor()
  // Far rows aren't drawn at first. If all 100 were there at once, the scrolling below would prove
  // nothing.
  expect(await names(page)).not.toContain('项目100')
  await expect
    .poll(async () => {
      await top(page).locator('.row').last().scrollIntoViewIfNeeded()
      return names(page)
    })
    .toHaveLength(100)
  await tapText(page, '项目100')
  // Entered from the end of a long list, the folder must still begin at its first row.
  expect(await inSight('图纸1')).toBe(true)
  await tap(page, '招投标')
  await top(page).getByText('项目99').waitFor()
  expect(await inSight('项目100')).toBe(true)
})

test('the way to a folder may come as texts', async () => {
  const app = await openApp({ at })
  const { page } = app
  // Lets the service answer, then turns both lists into texts with a comma at either end: [1, 2]
  // becomes ',1,2,' and an empty list ',,'. Status and headers stay those of the real answer.
  await bend(app, /netdisk\/List/, async (route) => {
    const response = await route.fetch()
    const { path, dirpath, ...listing } = await response.json()
    await route.fulfill({ response, json: { ...listing, path: `,${path.join()},`, dirpath: `,${dirpath.join()},` } })
  })
  for (const folder of ['销售资料', '客户资料', '杭州岚舟贸易有限公司']) await tapText(page, folder)
  // Tapping a step of the path only works if the page has read the way out of the text.
  await tap(page, '客户资料')
  await top(page).getByText('上海栩谷电子科技有限公司').waitFor()
})

test('what follows a folder that could not be opened works on the one that is shown', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  await tapText(page, '销售资料')
  await tapText(page, '客户资料')
  await top(page).getByText('杭州岚舟贸易有限公司').waitFor()
  service.lose('netdisk/list')
  await tapText(page, '上海栩谷电子科技有限公司')
  await page.getByText('请求失败').waitFor()
  await add(page, '新建文件夹')
  await page.getByPlaceholder('请输入文件夹名称').fill('苏州钧野')
  await tap(page, '保存')
  await expect.poll(() => names(page)).toContain('苏州钧野')

  // The folder is tapped, but its list is held back. With the cover lifted, the user ticks a row
  // of the folder still shown.
  const late = service.hold('netdisk/list')
  await tapText(page, '上海栩谷电子科技有限公司')
  await liftCover(page)
  await tick(page, '苏州钧野')
  late()
  // The late answer has to be dealt with before looking; otherwise the count would still be right
  // simply because nothing had arrived yet.
  await app.settled()
  await top(page).getByText('已选 1 项').waitFor()
  await tap(page, '取消')

  // an upload that ends meanwhile shows the list afresh, but doesn't call the user back
  const [stored, listed] = [service.hold('storage/object'), service.hold('netdisk/list')]
  await answerChooser(page, () => add(page, '拍照'), {
    name: '名片.png',
    mimeType: 'image/png',
    buffer: Buffer.from('picture'),
  })
  await page.getByText('名片.png').waitFor()
  await tapText(page, '上海栩谷电子科技有限公司')
  // Released first, so the upload's refresh happens while the tapped folder is still on its way.
  // That folder must be the one shown in the end.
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
  // what a guest network answers is not the file
  await bend(page, /\/upload\/(?!face)/, (route) => route.fulfill({ contentType: 'text/html', body: '<html>' }), {
    times: 1,
  })
  // Gets the HTML page instead of the file and must report a failure. The bend serves one request,
  // so the same taps succeed afterwards; addresses under /upload/face are never touched by it.
  await act(page, '差旅费报销标准.xlsx', '下载')
  await page.getByText('下载失败！').waitFor()
  const [saved] = await Promise.all([page.waitForEvent('download'), act(page, '差旅费报销标准.xlsx', '下载')])
  expect(saved.suggestedFilename()).toBe('差旅费报销标准.xlsx')
  await page.getByText('下载成功。').waitFor()
  await tap(page, '全部')
  putOnDisk(app, '销售资料', ['2026 新品/'])
  await tapText(page, '销售资料')
  // A folder arrives as one archive, named after it with .zip added; the blank in the name stays.
  const [folder] = await Promise.all([page.waitForEvent('download'), act(page, '2026 新品', '下载')])
  expect(folder.suggestedFilename()).toBe('2026 新品.zip')

  await add(page, '我下载的文件')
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

  await app.settled()
  // Set only after the app has settled, so that the refusal meets the search and not a request
  // still under way.
  service.refuse('netdiskfavorite/list', '', 404)
  await top(page).getByPlaceholder('搜索').fill('手册')
  await top(page).getByText('暂无数据').waitFor()
})

test('a favourite folder that was called off is not shown in place of the whole disk later', async () => {
  const app = await openApp({ at: 'pages/sys/netDisk/favorite/favorite' })
  // The code of the disk's page is held back, so the tapped folder can be called off before that
  // page exists. Once the code has come, opening the disk must show its root, where 财务 stands, and
  // not the folder from before.
  const arrive = await delayCode(app, /files-.*js/)
  await tapText(app.page, '销售资料')
  await liftCover(app)
  await arrive()
  await go(app, at)
  await top(app).getByText('财务').waitFor()
})

test('a file without a type is still deleted as a file, and an archive at "//host/…" is saved', async () => {
  const app = await openApp({ phone: {} })
  const { page, service } = app
  // Both entries have the id 1, so mixing up the kinds would delete the folder instead of the
  // file.
  const listing = {
    path: [],
    dirpath: [],
    readwrite: true,
    dir: [{ id: 1, name: '旧资料' }],
    file: [{ id: 1, name: 'README', mimetype: null }],
  }
  await page.route(/netdisk\/List/, (route) => route.fulfill({ json: listing }))
  await page.route(/netdisk\/delete/, (route) => route.fulfill({ json: true }))
  // 'http:' is five characters long, so what remains of the address begins with '//'.
  await page.route(/netdisk\/down/, (route) => route.fulfill({ json: { urlorid: `${service.url.slice(5)}/a.zip` } }))
  await page.route('**/a.zip', (route) => route.fulfill({ body: 'zip' }))
  await go(app, at)
  await tick(page, 'README', '旧资料')
  await tap(page, '下载')
  await page.getByText('下载成功。').waitFor()

  await page.reload()
  const deleted = page.waitForRequest(/netdisk\/delete/)
  await act(page, 'README', '删除', '确定')
  // The empty dirids shows that the file was not taken for a folder, although its type is null.
  expect(new URL((await deleted).url()).search).toBe('?pid=0&dirids=&fileids=1')
})
