/*
 * Follows files on their way into a form, up to the service and back to the user. attach opens a
 * source, photo answers the browser's file chooser, and rows reads what the form then lists. The
 * service is told to hold, lose or refuse an upload before the step that causes it, which makes it
 * possible to leave a page, remove a file or retry at a chosen moment. The later tests cover
 * viewing, downloading and the folders of the phone.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { act, offersSaved, tapText } from '../disk/steps'
import {
  agree,
  answerChooser,
  choose,
  delayCode,
  go,
  hurryTo,
  leftThePhone,
  liftCover,
  pixel,
  said,
  tap,
} from '../steps'

const income = 'pages/fs/incomedaily/create/create'
/** The rows of the attachments that are in sight. */
const rows = async (page: Page) =>
  (await page.locator('li:visible .main').allInnerTexts()).map((text) => text.replace('\n', ' '))
/**
 * The content fixes the sizes seen later: "content" gives 7B and the picture 67B.
 */
const file = (name: string) =>
  name.endsWith('.png')
    ? { name, mimeType: 'image/png', buffer: pixel }
    : { name, mimeType: 'text/plain', buffer: Buffer.from('content') }
async function attach(page: Page, origin: string) {
  await tap(page, '添加附件')
  await tap(page, origin)
}
/**
 * The chooser has to be awaited while the tap that opens it is made, so the tap is handed over as
 * a function.
 */
const photo = (page: Page, ...files: ReturnType<typeof file>[]) =>
  answerChooser(page, () => attach(page, '照片'), files)

test('a photo, a file of the phone and one of the disk go up side by side; the record shows and opens them', async () => {
  const app = await openApp({ at: income, phone: {} })
  const { page, service } = app
  // The quotes, &, # and blanks would break an address put together without encoding, and "100%"
  // followed by a letter makes a second decoding throw. The repeated part alone is 175 characters
  // long.
  const letter = file(`报价"单" & 附页 #1 100%${'很长的名字'.repeat(35)}.txt`)

  const release = service.hold('storage/object')
  await photo(page, file('误选.png'))
  // The first upload is still held, so this loss hits the second one. The form now has one file
  // waiting and one failed.
  service.lose('storage/object')
  await photo(page, file('发票.png'))
  await page.getByText('“发票.png”上传失败').waitFor()
  // As long as a file is on its way the form asks for patience. The failure is reported once
  // nothing is waiting any more.
  await tap(page, '结算')
  await page.getByText('请等待文件上传完成。').waitFor()
  await tap(page, '移除误选.png')
  // The answer for the removed file comes late and must not bring its row back. The list checked
  // below has no 误选.png.
  release()
  await tap(page, '结算')
  await page.getByText('有文件上传失败，请重试或移除。').waitFor()
  await tap(page, '重试')

  await attach(page, '本地文件')
  await answerChooser(page, () => tap(page, '选择手机文件'), letter)
  await attach(page, '企业网盘')
  await tap(page, '公司制度')
  await page.getByText('员工手册').click()
  await tap(page, '确定')
  await expect.poll(() => rows(page)).toEqual(['发票.png 67B', `${letter.name} 7B`, '员工手册（2026版）.pdf 1.8MB'])
  for (const name of [letter.name, '员工手册（2026版）.pdf']) {
    await page.getByText(name).last().click()
    await agree(page, '该文档不支持预览')
  }

  await tap(page, /^客户/)
  await page.getByRole('dialog').getByText('青岛帆之桥').click()
  await tap(page, /^科目/)
  await tap(page, '展开主营业务收入')
  await tap(page, '服务收入')
  await page.getByPlaceholder('请输入金额').first().fill('100')
  await tap(page, '结算')
  await tap(page, '取消')
  const { sent } = service.calls.find(({ route }) => /IncomeDaily\/create$/i.test(route))!
  // Generated names of 24 characters are replaced by a star. Uploaded files are sent as relative
  // paths, the one from the disk as a full address.
  expect(
    String(sent.files)
      .replace(/\w{24}/g, '*')
      .split(','),
  ).toEqual(['upload/*.png', 'upload/*.txt', `${service.url}/upload/*.pdf`])

  await go(app, 'pages/fs/incomedaily/list/list')
  await page.getByText('服务收入').first().click()
  await tap(page, /发票.png/)
  await page.locator('.gallery img').waitFor()
  await page.goBack()
  await page.locator('.gallery img').waitFor({ state: 'hidden' })
  const letGo = service.hold('.txt')
  await page.getByText(letter.name).last().click()
  await page.getByText('正在加载中...').waitFor()
  // Giving up the wait must leave the page usable: both files are opened right afterwards.
  await page.goBack() // too slow for the user
  await page.getByText('正在加载中...').waitFor({ state: 'hidden' })
  letGo()
  for (const name of [letter.name, '员工手册（2026版）.pdf']) {
    await page.getByText(name).last().click()
    await expect.poll(() => leftThePhone(page)).toContainEqual(['show', name])
  }

  await tap(page, '编辑')
  await page.locator('li:visible').getByText(letter.name).click()
  const shown = ['show', letter.name]
  // The letter was shown once before, from the record, so finding it anywhere in the list would
  // prove nothing. Looking at the last two entries shows that the form opened it again.
  await expect
    .poll(async () => (await leftThePhone(page)).slice(-2))
    .toEqual([['show', '员工手册（2026版）.pdf'], shown])
})

test('an upload reports to the form that started it, whatever is opened meanwhile', async () => {
  const app = await openApp({ at: income })
  const { page, service } = app
  const release = service.hold('storage/object')
  await photo(page, file('收据.png'))
  // The second page has attachments of its own and opens while the first upload is still held.
  await hurryTo(app, 'pages/sys/memoRandum/create/create')
  await answerChooser(
    page,
    async () => {
      // Two quick taps, answered by one file, which must be listed once.
      await tap(page, '照片')
      await tap(page, '照片')
    },
    file('白板.png'),
  )
  await expect.poll(() => rows(page)).toEqual(['白板.png 67B'])
  // The answer arrives while another form is in front. The receipt must be found finished in its
  // own form and not beside 白板.png.
  release()
  await page.goBack()
  await expect.poll(() => rows(page)).toEqual(['收据.png 67B'])

  service.hold('storage/object')
  // The request is awaited together with the step that causes it, as it could be over before a
  // later wait began. The same holds for its failure when the page is left.
  await Promise.all([page.waitForRequest('**/storage/object'), photo(page, file('太迟.png'))])
  await Promise.all([page.waitForEvent('requestfailed'), page.goBack()]) // it would cost time and data for nothing
})

test('who calls off one source gets the files of the next one into the form', async () => {
  const app = await openApp({ at: income })
  const { page } = app
  // The pages of both sources are loaded as pieces of code, and both are held back here. The first
  // source is called off while its code is still under way.
  const arrive = await delayCode(app, /(local|net)Upload-.*\.js/)
  await attach(page, '本地文件')
  await liftCover(app)
  await attach(page, '企业网盘')
  // Two arrivals, one for each piece of code. The source that was called off must not take the
  // place of the disk or the files chosen there.
  await arrive()
  await arrive()
  await tap(page, '公司制度')
  await page.getByText('员工手册').click()
  await tap(page, '确定')
  await expect.poll(() => rows(page)).toEqual([expect.stringContaining('员工手册')])
})

test('a refused file says why, and a choice that comes after its page was left leaves the form alone', async () => {
  const { page, service } = await openApp({ at: income })
  service.refuse('common/upload', '文件不能超过200MB')
  await photo(page, file('全景.png'))
  // The reason stands where the size would be.
  await expect.poll(() => rows(page)).toEqual(['全景.png 上传失败：文件不能超过200MB'])

  await attach(page, '本地文件')
  // The chooser is kept open while its page is left, and gets its file afterwards.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tap(page, '选择手机文件')])
  await page.goBack()
  await page.getByText('选择手机文件').waitFor({ state: 'detached' })
  await chooser.setFiles(file('太迟.txt'))
  await page.locator('input[type=file]').waitFor({ state: 'detached' })
  const release = service.hold('storage/object')
  // The retry shows that uploading still works for the form. The list then holds 全景.png alone, so
  // the late text file was neither added nor sent on.
  await tap(page, '重试')
  await page.getByText('正在上传中...').waitFor()
  release()
  await expect.poll(() => rows(page)).toEqual(['全景.png 67B'])
  expect(await page.getByText('正在上传中...').count()).toBe(0)
})

// The pdf is no picture, so c.png is the second of two and not the third of three. The query gives
// one stored picture several addresses.
test('the pictures of a record open as one gallery at the tapped one, once for a double tap', async () => {
  const app = await openApp()
  const { page } = app
  const files = ['a.png', 'b.pdf', 'c.png'].map((name) => ({
    name,
    savename: `static/images/userpic.png?${name}`,
    size: 1,
    ispic: Number(name.endsWith('png')),
  }))
  // Takes the real answer and replaces just its files, so the rest of the record stays as the page
  // expects it.
  await page.route(/IncomeDaily\/view/i, async (route) => {
    const { data } = await (await route.fetch()).json()
    await route.fulfill({ json: { data: { ...data, files } } })
  })
  await go(app, 'pages/fs/incomedaily/views/views?id=2')
  // Both clicks run in one go inside the page, with no time to redraw between them.
  await page.getByRole('button', { name: /c\.png/ }).evaluate((row: HTMLElement) => [row.click(), row.click()])
  await page.locator('.gallery').getByText('2 / 2').waitFor()
  await page.goBack()
  await page.locator('.gallery img').last().waitFor({ state: 'hidden' })
  // One step back has closed the gallery and this one leaves the record. A second gallery from the
  // double click would have used it up.
  await page.goBack()
  await page.waitForURL(/news/)
})

test('a picture that can not be shown says so, and leaves a way back', async () => {
  const viewer = (url: string) =>
    `pages/sys/filesDetail/filesDetail?data=${encodeURIComponent(JSON.stringify({ url }))}`
  // The percent sign is encoded once for the address. Decoding it a second time would throw, and
  // no picture would appear.
  const { page } = await openApp({ at: viewer('/static/images/userpic.png?100%') })
  const picture = page.getByAltText('附件')
  await picture.waitFor()
  await go(page, viewer('/static/gone.png'))
  await page.getByText('附件无法显示').waitFor()
  await tap(page, '返回')
  await picture.waitFor()
})

test('what was downloaded, and what lies in the folders of the phone, can be attached', async () => {
  // Android is listed but has no entry of its own, so opening it fails. In Download a name with a
  // leading dot, one without an ending and an empty file must be left out, which leaves 清单.txt.
  const folders = {
    '/': ['Android', 'Download'].map((name) => ({ name, path: `/${name}`, folder: true })),
    '/Download': [
      { name: '.nomedia.txt', path: '/Download/.nomedia.txt', size: 3 },
      { name: 'README', path: '/Download/README', size: 3 },
      { name: '空.txt', path: '/Download/空.txt', size: 0 },
      { name: '清单.txt', path: '/Download/清单.txt', size: 12 },
    ],
  }
  const app = await openApp({ at: 'pages/sys/netDisk/files/files', phone: { system: 'android', folders } })
  const { page, service } = app
  await page.getByText('公司制度').click()
  const download = async () => {
    await tap(page, '员工手册（2026版）.pdf的更多操作')
    await tap(page, '下载')
  }
  // Spoils the first download, so the second proves that a failure can be followed by a success.
  service.lose('upload/disk/1-1.pdf')
  await download()
  await page.getByText('下载失败！').waitFor()
  await download()
  await page.getByText('下载成功。').waitFor()

  await go(app, income)
  await attach(page, '本地文件')
  await tap(page, '确定')
  await page.getByText('请选择要上传的文件。').waitFor()
  const downloaded = page.getByRole('checkbox', { name: '员工手册（2026版）.pdf' })
  await downloaded.first().click()
  await page.getByRole('tab', { name: '文档' }).click()
  await page.getByText('已选中:1').waitFor()
  // The same file is listed under two tabs and is one choice: ticked in the first list, it is
  // ticked in the other, and the count stays at 1.
  expect(await downloaded.last().isChecked()).toBe(true)
  await tap(page, '确定')
  await expect.poll(() => rows(page)).toEqual(['员工手册（2026版）.pdf 1.8MB'])

  await attach(page, '本地文件')
  await tap(page, 'SD卡')
  await page.getByText('内存', { exact: true }).waitFor()
  await tap(page, 'SD卡')
  await page.getByText('未安装SD卡').waitFor()
  await tap(page, '全部')
  await tap(page, '内存')
  await tap(page, 'Android')
  await page.getByText('无法读取该文件夹').waitFor()
  await tap(page, '内存')
  await tap(page, 'Download')
  await expect
    .poll(() => page.getByRole('checkbox').filter({ visible: true }).allInnerTexts())
    .toEqual(['.txt\n清单.txt'])
  await page.getByRole('checkbox', { name: '清单.txt' }).click()
  await tap(page, '确定')
  // The second visit adds to the list and does not replace what was attached before.
  await expect.poll(() => rows(page)).toEqual(['员工手册（2026版）.pdf 1.8MB', '清单.txt 12B'])
})

test('in the browser inside a chat app, which drops downloads, the user is told how to save instead', async () => {
  const userAgent = 'Mozilla/5.0 (iPhone) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148 MicroMessenger/8.0.48'
  const { page } = await openApp({ at: 'pages/sys/netDisk/files/files', context: { userAgent } })
  // Collects each download the page starts. It must still be empty at the end, because such a
  // download would be lost without a word.
  const dropped: string[] = []
  page.on('download', (file) => dropped.push(file.suggestedFilename()))
  await tapText(page, '公司制度')
  await act(page, '考勤管理制度.docx', '下载')
  await said(page, '请点右上角的“…”，选择“在浏览器中打开”')
  await offersSaved(page, '考勤管理制度.docx')
  // The hint has been seen by now, so a false report of success would be on the page as well.
  expect(await page.getByText('下载成功。').count()).toBe(0)

  await go(page, 'pages/oa/detail/detail?id=8')
  await choose(page, '分享')
  const poster = page.getByRole('img', { name: '确认下季度预算' })
  // An img element is there before its picture is. A width above 0 means that the picture has been
  // decoded and can be kept with a long press.
  await expect.poll(() => poster.evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBeGreaterThan(0)
  await tap(page, '保存截图')
  await said(page, '请长按图片保存')
  await page.goBack()
  await page.goBack()
  await tapText(page, '员工手册（2026版）.pdf')
  await said(page, '请点右上角的“…”，选择“在浏览器中打开”')
  await go(page, 'pages/my/set/recommend')
  await tap(page, '微信')
  await said(page, '请长按图片保存')
  expect(dropped).toEqual([])
})
