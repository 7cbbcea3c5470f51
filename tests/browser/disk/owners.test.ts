/*
 * Takes one browser through changes of user and checks what the next one finds on the disk pages.
 * The three helpers that change the user each end by waiting for the page they lead to.
 * `enterDisk` has to follow, because a sign-in or a change of enterprise lands on the news page.
 * The tests steer the `service` from `openApp` beside the page: they push a message, hold an
 * answer back or put files on the disk, and then look at what the page shows and saves.
 */
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import { answerChooser, bend, comeBack, go, hurryTo, isAt, pixel, tap, top } from '../steps'
import { act, add, at, download, meanwhile, names, offersSaved, putOnDisk, tapText } from './steps'

/**
 * The click needs exactly one unchecked radio, so this works for a user with two enterprises, and
 * a second call leads back to the first.
 */
async function changeEnterprise(app: App) {
  await go(app, 'pages/enterprisechange/enterprisechange')
  await top(app).getByRole('radio', { checked: false }).click()
  await isAt(app, 'news/news')
}
async function signOut(app: App) {
  await go(app, 'pages/my/set/securitySetting/securitySetting')
  await tap(app, '退出登录')
  await isAt(app, 'account/login/login')
}
async function signIn(app: App, mobile: string) {
  await app.page.getByPlaceholder('请输入手机号/邮箱').fill(mobile)
  await app.page.getByPlaceholder('请输入密码').fill('123456')
  await tap(app, '登录')
  await isAt(app, 'news/news')
}
async function enterDisk(app: App) {
  await hurryTo(app, at)
  await tapText(app.page, '公司制度')
}

test('who uses the browser next finds neither the files nor the reminders of the one before', async () => {
  const app = await openApp({ at })
  const { page, service } = app
  await tapText(page, '公司制度')
  await download(page, '考勤管理制度.docx')
  await changeEnterprise(app)
  await enterDisk(app)
  await download(page, '印章使用管理办法.docx')
  await offersSaved(page, '印章使用管理办法.docx')
  await changeEnterprise(app)
  // Back in the first enterprise its own copy is offered again, without the other's: a change
  // hides copies but does not delete them.
  await offersSaved(page, '考勤管理制度.docx')

  const data = { id: 0, type: 600, relationid: 5, remarks: '收入单待审核', date: '' }
  await expect.poll(() => service.companies[0].push([1], { type: 'remind', data })).toBeGreaterThan(0)
  const reminder = page.getByText(data.remarks)
  await reminder.first().waitFor()
  await signOut(app)
  expect(await reminder.count()).toBe(0)
  // All stored values are joined, so the name may not be left under any key.
  expect(await page.evaluate(() => Object.values(localStorage).join())).not.toContain('林晓峰')
  await signIn(app, '13800000003')
  await enterDisk(app)
  await download(page, '差旅费报销标准.xlsx')
  await offersSaved(page, '差旅费报销标准.xlsx')
})

test('a browser without room for a copy hands the file over all the same, and the oldest copies make room', async () => {
  const app = await openApp({ at, onDisk: true })
  const { page, service } = app
  putOnDisk(app, '招投标', ['1.txt', '2.txt', '3.txt', '录像.txt'])
  // With room for 8.5 MB, two texts of 3 MB fit; the third would make 9 MB, so 1.txt has to go.
  // The recording of 12 MB can't fit at all and must not push out 2.txt and 3.txt.
  await page.route(/upload\/\d+-/, (route) =>
    route.fulfill({ body: Buffer.alloc(decodeURI(route.request().url()).includes('录像') ? 12e6 : 3e6) }),
  )
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Storage.overrideQuotaForOrigin', { origin: service.url, quotaSize: 8.5e6 })
  await tapText(page, '招投标')
  for (const name of ['1.txt', '2.txt', '3.txt', '录像.txt']) {
    // The wait for the event starts before the tap, or a quick download could be missed.
    const [file] = await Promise.all([page.waitForEvent('download'), download(page, name)])
    expect(file.suggestedFilename()).toBe(name)
    await page.getByText('下载成功。').waitFor({ state: 'detached' })
  }
  await offersSaved(page, '2.txt', '3.txt')
})

test('when a session ends, its uploads go on, and the next user gets neither its downloads nor its messages', async () => {
  const app = await openApp({ at })
  const { page, service, context } = app
  let lose = () => {}
  const lost = new Promise<void>((done) => (lose = done))
  // Three storage requests hang until `lose` is called and then abort together; later ones, such
  // as that for 5.png, go through.
  await bend(page, '**/storage/object', (route) => lost.then(() => route.abort()), { times: 3 })
  await tapText(page, '公司制度')
  for (const name of ['1.png', '2.png', '3.png', '4.png']) {
    const place = page.waitForResponse(/common\/upload/)
    await answerChooser(page, () => add(page, '拍照'), { name, mimeType: 'image/png', buffer: pixel })
    await place // or the next one may be sent before it
  }
  const arrive = service.hold('.docx')
  await act(page, '考勤管理制度.docx', '下载')
  await page.getByText('下载中...').waitFor()
  // Both tabs belong to one context and share its storage, so signing out here has to end the
  // session in the first tab too.
  const otherTab = { ...app, page: await context.newPage() }
  await otherTab.page.goto(service.url)
  await isAt(otherTab, 'news/news')
  await signOut(otherTab)
  await isAt(app, 'account/login/login')
  await signIn(app, '13800000009')
  await enterDisk(app)
  await answerChooser(page, () => add(page, '拍照'), { name: '5.png', mimeType: 'image/png', buffer: pixel })
  await expect.poll(() => names(page)).toContain('5.png')

  const got: string[] = []
  page.on('download', (file) => got.push(file.suggestedFilename()))
  // The wait begins before anything is released and lasts beyond the next change of user, hence
  // the long timeout. Should the message show too early, it lands in `got` and fails the check
  // below.
  const failure = page.getByText('上传失败').waitFor({ timeout: 90_000 })
  void failure.then(() => got.push('message'))
  arrive()
  lose()
  await expect.poll(() => JSON.stringify(meanwhile(app, 'GET List', { id: 1 }))).toContain('4.png')
  await comeBack(page)
  await expect.poll(() => names(page)).toContain('4.png')
  expect(got).toEqual([])

  await signOut(app)
  await signIn(app, '13800000001')
  // The failure is told only now, to the user whose uploads they were.
  await failure
})
