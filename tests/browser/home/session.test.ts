/*
 * Follows a session through its whole life: start, login, registration, change of enterprise, and
 * end, whether by the user, the service or another tab. The app keeps its state in `localStorage`,
 * which tabs of one context share, so the tests write records there or open a second tab to bring
 * about a change from outside. Many of them are races: an answer or a script is held back, the
 * user moves on, and only then is it released, to show that the late arrival changes nothing. In
 * those, the wait for a request or response is set up before the step that causes it, and a check
 * that nothing happened comes after the app has settled or the late answer has arrived.
 */
import { expect, test } from 'vitest'
import { holdTime, listens, now, openApp, type App } from '../app'
import {
  agree,
  animations,
  back,
  bend,
  delayCode,
  fill,
  followLink,
  go,
  hurryTo,
  input,
  isAt,
  leaveEarly,
  liftCover,
  lookAway,
  said,
  sentTo,
  tap,
  top,
} from '../steps'

test('a start without an answer keeps the session; a refusal ends it, and is told once', async () => {
  const app = await openApp({ as: '' })
  const { page, service } = app
  const session = service.signIn('13800000002')
  // Puts the session in place without the login form, so that the reload below starts the app with
  // it.
  await page.evaluate((record) => {
    localStorage.setItem('launchFlag', 'true')
    localStorage.setItem('StaffData', JSON.stringify(record))
  }, session)
  service.lose('api/reload')
  await page.reload()
  await page.getByText('网络不给力，点击屏幕重试').click()
  await page.waitForURL(/news/)

  // The service may refuse as plain text or under `login`; during the start both mean the end of
  // the session and must look the same.
  for (const refusal of ['该员工已离职', { login: '该员工已离职' }]) {
    // The round before has removed the record, so it is written again.
    await page.evaluate((record) => localStorage.setItem('StaffData', JSON.stringify(record)), session)
    service.refuse('api/reload', refusal)
    await page.reload()
    await page.getByRole('alertdialog').getByText('该员工已离职').waitFor()
    // A second notice would need time to appear, so the count waits until the app has come to
    // rest.
    await app.settled()
    expect(await page.getByText('该员工已离职').count()).toBe(1)
    await page.getByRole('button', { name: '确定' }).click()
    await page.getByPlaceholder('请输入密码').waitFor()
    expect(await page.evaluate(() => localStorage.getItem('StaffData'))).toBeNull()
  }
})

test('a session that has ended leads to the login after one notice', async () => {
  const { page, service } = await openApp({ at: 'pages/fs/incomedaily/list/list' })
  await page.getByText('已审核').first().waitFor()
  // Prepared only after the list has been read, so the refusal meets the opening of a record in
  // the middle of a running session.
  service.refuse('fs/incomedaily/views', { login: '账号在其它手机登录' })
  await page.getByText('已审核').first().click()
  await page.getByRole('alertdialog').getByText('账号在其它手机登录').waitFor()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByPlaceholder('请输入手机号/邮箱').waitFor()
})

test('a session that ends while the messages are still fetched leads to the login, and they never open over it', async () => {
  const app = await openApp()
  // Keeps the code of the messages page from arriving, so that the session ends while the app is
  // still on its way there.
  const arrive = await delayCode(app, /news-.*js/)
  // The push below is lost unless the reloaded page is already listening.
  await Promise.all([listens(app.page), app.page.reload()])
  app.service.companies[0].push([1], { type: 'outlogin' })
  await agree(app, '账号在其它手机登录')
  await isAt(app, 'account/login/login')
  await arrive()
  // Checked again, because the late code could now put its page over the login.
  await isAt(app, 'account/login/login')
})

test('a page that reads itself again behind the login tells nothing there; a refused login does', async () => {
  const app = await openApp({ at: 'pages/hr/staff/views/views?id=4' })
  const { page, service } = app
  const answer = service.hold('staff/LockEdit')
  await page.getByRole('switch', { name: '编辑权限' }).click()
  // The change has to be under way before the session ends; otherwise there would be no answer to
  // arrive behind the login.
  await expect.poll(() => sentTo(app, 'staff/LockEdit')).toHaveLength(1)
  service.companies[0].push([1], { type: 'outlogin' })
  await agree(app, '账号在其它手机登录')
  await isAt(app, 'account/login/login')
  // Once the change is answered, the page reads its record again. That reading fails with 503, and
  // nobody at the login should hear of it.
  const readAgain = page.waitForResponse(/staff\/view/i)
  answer()
  expect((await readAgain).status()).toBe(503)
  await app.settled()
  expect(await page.getByRole('alertdialog').count()).toBe(0)
  // The counterpart: a refusal in the same form is shown when it answers the login itself.
  service.refuse('Account/Login', { login: '账号已停用' })
  await tap(app, '登录')
  await agree(app, '账号已停用')
})

test('who comes back to a half-written form keeps it, and reads nothing that he has not asked for', async () => {
  const app = await openApp({ at: 'pages/apv/create/general/general' })
  const { page, service, context } = app
  const [company] = service.companies
  const dialogs = page.locator('[role=alert], [role=alertdialog]')
  // Tells whether the stored directory has been read again: the new name is added to the service
  // only after the app has settled, so it can get there by a later reading alone.
  const knows = () => page.evaluate(() => localStorage.getItem('StaffAndDepartment')!.includes('新同事'))
  await fill(app, { 情况说明: '请批准' })
  await app.settled()
  company.people.add({ ...company.people.get(2), name: '新同事' })
  // Three ways for the refresh to fail: a message, a bare 401 and a lost directory. None may raise
  // a notice or touch the form, and none brings the new name.
  for (const goWrong of [
    () => service.refuse('api/reload', '系统繁忙，请稍后再试'),
    () => service.refuse('api/reload', '', 401),
    () => service.lose('departmentstaff/face'),
  ]) {
    const asked = page.waitForResponse(/api\/reload/)
    await lookAway(app, 61, goWrong)
    await asked
    await app.settled()
    expect([await dialogs.count(), await knows()]).toEqual([0, false])
  }
  // The return of the network sets off the refresh that failed before, this time without the user
  // leaving the page.
  await context.setOffline(true)
  await context.setOffline(false)
  await expect.poll(knows).toBe(true)
  expect(await input(app, '情况说明').inputValue()).toBe('请批准')

  // the session has ended: one answer says so in its own way, the others as usual
  await page.route('**/api/**', (route) => {
    const login = '账号已停用'
    // The reload names the end of the session at the top of its answer, the others inside the
    // `message` of a 503. Several answers may report it at once, yet one dialog is to come of
    // them.
    const answer = route.request().url().includes('reload')
      ? { json: { login } }
      : { status: 503, json: { message: { login } } }
    return route.fulfill(answer)
  })
  await lookAway(app, 61)
  await agree(app, '账号已停用')
  await isAt(app, 'account/login/login')
  expect(await page.getByRole('alert').count()).toBe(0)
  await page.getByRole('alertdialog').waitFor({ state: 'detached' }) // it is told once, and still fading
})

test('a login that is refused, called off or not finished can be tried again at once', async () => {
  const app = await openApp({ as: '' })
  const { page, service } = app
  await page.getByRole('button', { name: '跳过' }).first().click()
  await page.getByPlaceholder('请输入手机号/邮箱').fill('13800000001')
  const password = page.getByPlaceholder('请输入密码')
  await password.fill('12345')
  await page.keyboard.press('Enter')
  await said(app, '账号或密码错误')
  // Types without clicking into the box first. '12345' becomes '123456' only if the refusal left
  // the focus and the text where they were.
  await page.keyboard.type('6')
  expect(await password.inputValue()).toBe('123456')

  // The login is held while the user goes on to the registration. When the answer comes it must
  // not pull him away from there.
  const answer = service.hold('Account/Login')
  await page.keyboard.press('Enter')
  await liftCover(app)
  await tap(app, '创建一个新公司')
  answer()
  await app.settled()
  await isAt(app, 'account/reg/reg')
  await back(app)

  // Here the login itself passes and the directory after it is refused. The second tap has to get
  // through from this half-finished state.
  service.refuse('api/common/departmentstaff', '通讯录正在更新')
  await tap(app, '登录')
  await said(app, '通讯录正在更新')
  await tap(app, '登录')
  await isAt(app, 'news/news')
})

test('a new company is founded and entered, and the user switches back', async () => {
  const { page, service } = await openApp({ at: 'pages/enterprisechange/enterprisechange' })
  await page.getByRole('radio', { name: '澄屿文具（苏州）有限公司' }).waitFor()
  await page.getByRole('button', { name: '创建一个新公司' }).click()
  const mobile = page.getByPlaceholder('请输入手机号码')
  await mobile.fill('12800000001')
  // Leaving the number box sets off its check, so the click elsewhere is a step of its own, here
  // and after the correction.
  await page.getByPlaceholder('企业名称').click()
  await page.getByText('手机号码格式不正确').waitFor()
  await mobile.fill('13800000001')
  await page.getByPlaceholder('企业名称').click()
  await page.getByRole('button', { name: '绑定新企业' }).click()
  await page.getByRole('button', { name: '获取验证码' }).click()
  await page.getByText(/\d+秒后重发/).waitFor()
  await page.getByPlaceholder('请输入手机验证码').fill('246810')
  await page.getByPlaceholder('企业名称').fill('新芽工作室')
  await page.getByPlaceholder('联系人姓名').fill('林晓峰')
  await page.getByRole('button', { name: '同意协议并注册' }).click()
  await page.waitForURL(/news/)
  // The number belongs to an existing user, who binds the new company to his account, so no
  // password goes along.
  expect(service.calls.find(({ route }) => /binding/i.test(route))?.sent).not.toHaveProperty('password')

  await page.evaluate(() => {
    location.hash = '/pages/enterprisechange/enterprisechange'
  })
  await page.getByRole('radio', { name: '新芽工作室' }).click()
  await page.waitForURL(/news/)
  const staff = () => page.evaluate(() => JSON.parse(localStorage.getItem('StaffAndDepartment')!).staff.length)
  // A single entry marks the directory of the company just founded. It may be stored after the
  // address has changed, hence the polling.
  await expect.poll(staff).toBe(1)
})

test('a new user registers, asking for the code straight from the number, and signs in', async () => {
  const { page, service } = await openApp({ as: '' })
  /** What the phone may put into the boxes of the page. */
  const offers = () =>
    top(page)
      .getByRole('textbox')
      .evaluateAll((boxes) => boxes.map((box) => (box as HTMLInputElement).autocomplete))
  await page.getByRole('button', { name: '跳过' }).first().click()
  expect(await offers()).toEqual(['username', 'current-password'])
  await page.getByRole('button', { name: '创建一个新公司' }).click()
  await isAt(page, 'account/reg/reg')
  expect(await offers()).toEqual(['username', 'one-time-code', 'new-password', 'off', 'off'])
  await page.getByPlaceholder('请输入手机号码').fill('16612345678')
  // The number box still has the focus here, unlike in the test above, where another box is
  // clicked first. The first tap must count all the same.
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await page.getByText('验证码已发送').waitFor()
  await page.getByPlaceholder('请输入手机验证码').fill('246810')
  await page.getByPlaceholder('登录密码').fill('sprout88')
  await page.getByPlaceholder('企业名称').fill('青禾茶社')
  await page.getByPlaceholder('联系人姓名').fill('何青')
  // A lost answer leaves open whether the account exists, so the app asks the user to check first
  // instead of calling it a failure. The form stays and can be sent again.
  service.lose('Account/Register')
  await page.getByRole('button', { name: '同意协议并注册' }).click()
  await agree(page, '没有收到结果，可能已成功，请先核对')
  await page.getByRole('button', { name: '同意协议并注册' }).click()
  await page.waitForURL(/login/)
  await page.getByPlaceholder('请输入手机号/邮箱').fill('16612345678')
  await page.getByPlaceholder('请输入密码').fill('sprout88')
  await page.getByRole('button', { name: '登录' }).click()
  await page.waitForURL(/news/)
})

test('after a switch whose set-up failed, the way back leads into the new enterprise as a whole', async () => {
  const { page, service } = await openApp({ at: 'pages/enterprisechange/enterprisechange' })
  const other = page.getByRole('radio', { name: '澄屿文具（苏州）有限公司' })
  await other.waitFor()
  // Counts the readings of the directory that succeeded. The refused one is left out by its
  // answer, and `$` leaves out longer routes such as `departmentstaff/face`.
  const setUps = () => service.calls.filter(({ route, answer }) => /DepartmentStaff$/.test(route) && answer === 200)
  await expect.poll(setUps).toHaveLength(1)
  service.refuse('api/common/departmentstaff', '通讯录正在更新')
  await other.click()
  await page.getByText('通讯录正在更新').waitFor()
  // The enterprise has changed already but its directory is missing. Going back must therefore
  // start afresh at the messages and read the directory, which raises the count from 1 to 2.
  await page.getByRole('button', { name: '返回' }).click()
  await page.waitForURL(/news/)
  await expect.poll(setUps).toHaveLength(2)
})

test('the address that the app was opened with is not opened again in another company', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/views/views?id=5' })
  await app.page.getByText('科目明细').first().waitFor()
  await go(app, 'pages/enterprisechange/enterprisechange')
  await app.page.getByRole('radio', { name: '澄屿文具（苏州）有限公司' }).click()
  await app.page.waitForURL(/news/)
  await go(app, 'pages/fs/fsNavIndex/fsNavIndex')
  // The one call is from the start. A second would mean that id 5 was looked up in the company
  // entered later, where it may belong to another record.
  expect(sentTo(app, 'incomedaily/views')).toHaveLength(1)
})

test('a web view without the younger built-ins gets them, and works', async () => {
  // Motion is switched on, since the last part looks at a page while it is sliding in.
  const app = await openApp({ context: { reducedMotion: 'no-preference' } })
  const { page } = app
  // An init script runs before the scripts of the page, but only from the next navigation on, so
  // the reload below is what takes the built-ins away. The replaced `focus` drops its argument,
  // and with it `preventScroll`, as an old browser would.
  await page.addInitScript(`
    for (const name of ['at', 'findLast', 'findLastIndex', 'toSorted', 'toReversed', 'toSpliced', 'with'])
      delete Array.prototype[name]
    delete String.prototype.at
    delete Object.hasOwn
    delete window.structuredClone
    delete Crypto.prototype.randomUUID
    delete URLSearchParams.prototype.size
    delete AbortSignal.prototype.throwIfAborted
    delete window.requestIdleCallback
    delete HTMLElement.prototype.inert
    const { focus } = HTMLElement.prototype
    HTMLElement.prototype.focus = function () { focus.call(this) }`)
  await page.waitForURL(/news/)
  await page.reload()
  await page.getByRole('button', { name: '扫码' }).waitFor()
  await go(app, 'pages/fs/incomedaily/views/views?id=5')
  await page.getByText('科目明细').first().waitFor()
  await expect.poll(() => page.url()).toContain('id=5')
  await back(app)

  const setSpeed = await animations(app)
  // Stops the new page on its way in. Focusing a box that is still off to the side makes the
  // browser scroll there, and `scrollLeft` shows whether that shift was undone.
  await setSpeed(0)
  await tap(app, '搜索')
  await top(app).locator(':focus').waitFor()
  await expect.poll(() => page.locator('#app').evaluate(({ scrollLeft }) => scrollLeft)).toBe(0)
  await setSpeed(1)
})

/** Another tab of the same browser. */
async function openTab({ context, service }: App, at: string) {
  // A page of the same context shares `localStorage` and so the session; its clock is its own and
  // has to be set before the app loads.
  const page = await context.newPage()
  await page.clock.setSystemTime(now)
  await page.goto(`${service.url}/#/${at}`)
  return page
}
/**
 * Expects the list of enterprises to be open on top, and returns once the address has reached the
 * messages.
 */
const enterOther = async ({ page }: App) => {
  await page.getByRole('radio', { name: '澄屿文具（苏州）有限公司' }).click()
  await page.waitForURL(/news/)
}

test('tabs follow each other into another enterprise and out of the session, and take no id along', async () => {
  const app = await openApp({ at: 'pages/enterprisechange/enterprisechange' })
  const [view, asleep] = [
    await openTab(app, 'pages/fs/incomedaily/views/views?id=5'),
    await openTab(app, 'pages/fs/incomedaily/views/views?id=5'),
  ]
  for (const tab of [view, asleep]) await tab.getByText('科目明细').first().waitFor()
  // Leaves the app, so this tab can't hear of the change and has to find out by itself on its way
  // back.
  await asleep.goto('about:blank')
  // what goes on beside the pages doesn't start there
  await bend(asleep, /:\d+\/$/, (route) => (route.request().isNavigationRequest() ? route.continue() : route.abort()))
  await enterOther(app)
  await isAt(view, 'news/news')
  // The history still holds the address with `id=5`, which belongs to the former enterprise; the
  // tab must end at the messages instead.
  await asleep.goBack()
  await isAt(asleep, 'news/news')
  // One reading for each of the two tabs, both from before the change. A third would have taken
  // the old id along.
  expect(sentTo(app, 'incomedaily/views')).toHaveLength(2)

  await go(app, 'pages/my/set/securitySetting/securitySetting')
  await tap(app, '退出登录')
  for (const tab of [view, asleep]) await isAt(tab, 'account/login/login')
})

test('a change of enterprise that another tab has overtaken closes no page when its answer comes', async () => {
  const app = await openApp({ at: 'pages/oa/list/list' })
  const { page, service } = app
  const tab = await openTab(app, 'pages/enterprisechange/enterprisechange')
  await tap(app, '澄屿商贸有限公...')
  const answer = service.hold('CurrentStaff/Change')
  await page.getByRole('radio').click()
  // The first change must have reached the service before the other tab makes its own, or the hold
  // would catch the wrong one.
  await expect.poll(() => sentTo(app, 'CurrentStaff/Change')).toHaveLength(1)
  await tab.getByRole('radio').click()
  await isAt(app, 'news/news')
  // The user has already opened a form in the new enterprise. The late answer belongs to a change
  // that is over and must not close it.
  await hurryTo(app, 'pages/apv/create/general/general')
  const answered = page.waitForResponse(/CurrentStaff\/Change/)
  answer()
  await answered
  await app.settled()
  await isAt(app, 'apv/create/general/general')

  // the same while the directory is still read, as the other tab changes back
  const changing = 'pages/enterprisechange/enterprisechange'
  for (const at of [app, tab]) await go(at, changing)
  // This time the change is answered and only the reading of the directory hangs, so the other tab
  // follows at once and can change back meanwhile.
  const arrive = await delayCode(app, /departmentstaff\/face/)
  await page.getByRole('radio').click()
  await isAt(tab, 'news/news')
  await go(tab, changing)
  await tab.getByRole('radio').click()
  await isAt(app, 'news/news')
  await hurryTo(app, 'pages/apv/create/general/general')
  await arrive()
  await isAt(app, 'apv/create/general/general')
})

test("a page that comes out of the browser's cache stays as it was for its own user only", async () => {
  const app = await openApp({ at: 'pages/apv/create/general/general' })
  const { page, service } = app
  /** Somebody has signed in or out meanwhile. */
  const comeOut = (session: object | null) =>
    page.evaluate((record) => {
      localStorage.setItem('StaffData', JSON.stringify(record))
      dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }))
    }, session)
  await fill(app, { 情况说明: '请批准' })
  // A fresh session for the same user, so the half-written form may stay.
  await comeOut(service.signIn('13800000001'))
  await app.settled()
  expect(await input(app, '情况说明').inputValue()).toBe('请批准')

  // the second one comes while the app still starts for the first
  const letTimeRun = await holdTime(page)
  for (const mobile of ['13800000004', '13800000002'])
    await Promise.all([page.waitForRequest(/departmentstaff\/face/), comeOut(service.signIn(mobile))])
  const before = sentTo(app, 'WorkingTable/List').length
  await letTimeRun()
  await isAt(app, 'news/news')
  await app.settled()
  // One more reading, not two: the start for the first user was overtaken and must not open its
  // page as well.
  expect(sentTo(app, 'WorkingTable/List')).toHaveLength(before + 1)

  // Stores the text `null` instead of removing the record, and that too must count as signed out.
  await comeOut(null)
  await isAt(app, 'account/login/login')
})

test('without a session a followed link opens the pages of the account only; any other opens after the login', async () => {
  const app = await openApp({ as: '' })
  const { page, service } = app
  async function signIn(mobile: string) {
    await page.getByPlaceholder('请输入手机号/邮箱').fill(mobile)
    await page.getByPlaceholder('请输入密码').fill('123456')
    await tap(app, '登录')
  }
  await tap(app, '跳过')
  await isAt(app, 'account/login/login')
  // Remembers how many calls were made so far, to show below that the followed link asks the
  // service for nothing.
  const { length } = service.calls
  await followLink(app, 'pages/oa/create/share/share')
  await go(app, 'pages/account/pwd/pwd')
  // The login and the password page. The page of the followed link is not open underneath; it
  // comes up after the login.
  expect(await page.locator('[data-page]').count()).toBe(2)
  expect(service.calls).toHaveLength(length)
  await back(app)
  await signIn('13800000001')
  await isAt(app, 'oa/create/share/share')

  // to the next user its ids may mean other records
  await go(app, 'pages/my/set/securitySetting/securitySetting')
  await tap(app, '退出登录')
  await isAt(app, 'account/login/login')
  await followLink(app, 'pages/oa/create/share/share')
  await signIn('13800000004')
  await isAt(app, 'news/news')
  // The old link could still open late over the messages, so the pages are counted after the app
  // has settled.
  await app.settled()
  expect(await page.locator('[data-page]').count()).toBe(1)
})

test('a change that waits for the one before it is not sent into another enterprise', async () => {
  const app = await openApp({ at: 'pages/hr/staff/views/views?id=4' })
  const { page, service } = app
  const answer = service.hold('staff/LockEdit')
  await page.getByRole('switch', { name: '编辑权限' }).click()
  // The second switch has to wait for the held answer of the first. By the time that comes, the
  // user is in another enterprise, where the same id may mean somebody else.
  await page.getByRole('switch', { name: '登录状态' }).click()
  await hurryTo(app, 'pages/enterprisechange/enterprisechange')
  await enterOther(app)
  answer()
  // The waiting change could only go out after this answer, so an empty list checked earlier would
  // prove nothing.
  await expect.poll(() => service.calls.find(({ route }) => /LockEdit$/.test(route))?.answer).toBe(200)
  await go(app, 'pages/hr/staff/list/list')
  expect(sentTo(app, 'staff/LockAccount')).toEqual([])
})

test('a correction that waits for an answer is not saved into another enterprise', async () => {
  const app = await openApp({ at: 'pages/fs/incomedaily/edit/edit?id=1' })
  const { page, service } = app
  await fill(app, { 备注: '重复收款' })
  // Held after the page has opened, so it catches the reading that saving does first, not the one
  // that filled the form.
  const readAgain = service.hold('incomedaily/views')
  await tap(app, '保存')
  await leaveEarly(app)
  await hurryTo(app, 'pages/enterprisechange/enterprisechange')
  await enterOther(app)
  const arrived = page.waitForEvent('requestfinished', (request) => /incomedaily\/views/i.test(request.url()))
  readAgain()
  await arrived
  await go(app, 'pages/fs/incomedaily/list/list')
  // The list of the new enterprise gives a correction that was still on its way the time to show
  // up before the check for it.
  await expect.poll(() => sentTo(app, 'incomedaily/list')).toHaveLength(1)
  expect(sentTo(app, 'incomedaily/Edit')).toEqual([])
})

test('who changes the enterprise does not wait for the directory of the former one', async () => {
  const app = await openApp({ at: 'pages/enterprisechange/enterprisechange' })
  const { service } = app
  // Never released: if the change of enterprise waited for this directory, `enterOther` would run
  // into its time limit.
  service.hold('common/DepartmentStaff')
  const asked = () => sentTo(app, 'common/DepartmentStaff').length
  const before = asked()
  service.companies[0].push([1], { type: 'reload' })
  // The reading for the former enterprise must be under way before the change begins.
  await expect.poll(asked).toBe(before + 1)
  await enterOther(app)
})
