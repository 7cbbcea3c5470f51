/*
 * Walks through the personal pages in a browser while the service behind them is steered from the
 * test. `openApp` gives both the page and the service: `hold` keeps an answer back until the
 * function it returned is called, and `refuse` or `lose` spoils an answer, so that the same tap
 * succeeds when tried again. Each test opens an app of its own, but within a test the steps build
 * on each other, down to a login with the password and number set earlier. Results are read from
 * the page and also from `service.calls`, which records what was sent and how it was answered.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'
import { bend, go, leftThePhone, said, tap } from '../steps'

test('another company, another password and another number, with slips on the way', async () => {
  const { page, service } = await openApp({ as: '13800000003' })
  await page.getByRole('button', { name: '我的' }).click()
  await page.getByText('销售经理/销售部').waitFor()
  await page.getByRole('button', { name: '切换企业' }).click()
  await page.getByText('澄屿文具（苏州）有限公司').click()
  await page.getByRole('button', { name: '我的' }).click()
  await page.getByText('澄屿文具（苏州）有限公司').waitFor()

  // The hold must be in place before the settings open, otherwise their answer could arrive before
  // the next page is reached and the wait below would prove nothing.
  const letGo = service.hold('GetUserInfo')
  await page.getByRole('button', { name: '设置' }).click()
  await page.getByRole('button', { name: '绑定手机号' }).click()
  await page.getByText('13800000003').waitFor() // the settings are still waiting for it
  letGo()
  await page.goBack()
  await page.getByRole('button', { name: '修改密码 密码强度 : 弱' }).click()
  const confirm = page.getByRole('button', { name: '确定' })
  // Locators are looked up anew at each use, so this one serves the password, number and mail
  // pages alike.
  const message = page.getByRole('alert')
  /** What the form says, and whether it claims success. */
  const said = (text: string) => {
    // The sign is sought inside the message. '发送成功，请查看邮件…' matches the pattern and must carry it,
    // while '发送过于频繁' begins with the same two characters, matches nothing and must not carry it. A
    // refusal dressed as a success therefore fails here.
    const sign = page.getByLabel('成功')
    const claim = /^(修改|验证码已|发送成功)/.test(text) ? { has: sign } : { hasNot: sign }
    return message.filter({ hasText: text, ...claim }).waitFor()
  }
  await page.getByPlaceholder('请输入原密码').fill('wrong')
  await page.getByPlaceholder('请输入新密码').fill('Morning8')
  await confirm.click()
  await said('请重复输入新密码')
  // Differs from the new password by the space at the end only, so the two are compared as they
  // were typed, without trimming.
  await page.getByPlaceholder('请输入确认新密码').fill('Morning8 ')
  await confirm.click()
  await said('密码不一致!')
  await page.getByPlaceholder('请输入确认新密码').fill('Morning8')
  await confirm.click()
  await said('原密码错误')
  // Only the old password is typed again: the two boxes with the new one have to keep their text
  // through the refusal.
  await page.getByPlaceholder('请输入原密码').fill('123456')
  await confirm.click()
  await said('修改成功')

  await page.getByRole('button', { name: '绑定手机号 13800000003' }).click()
  await page.getByRole('button', { name: '更改手机号' }).click()
  // The button changes its name once the countdown runs, and the pattern finds it under either
  // name.
  const code = page.getByRole('button', { name: /获取验证码|秒后重发/ })
  await page.getByPlaceholder('请输入手机号').fill('1370000')
  await code.click()
  await said('手机格式不正确')
  await page.getByPlaceholder('请输入手机号').fill('13700000099')
  service.refuse('SendMobileCaptcha', '发送过于频繁')
  await code.click()
  await said('发送过于频繁')
  // A refused request must not start the countdown, or the user would wait for a code that was
  // never sent. The tap that follows relies on this.
  expect(await code.textContent()).toContain('获取验证码')
  await code.click()
  await said('验证码已发送您手机号码上，请注意查收。')
  expect(await code.isDisabled()).toBe(true)
  await page.getByPlaceholder('请输入手机验证码').fill('111111')
  await page.getByRole('button', { name: '绑定' }).click()
  await said('验证码错误')
  await page.goBack() // to the first step
  await page.getByRole('button', { name: '更改手机号' }).click()
  // Going back a step and returning keeps the number, and the code asked for before is still
  // accepted with it.
  expect(await page.getByPlaceholder('请输入手机号').inputValue()).toBe('13700000099')
  await page.getByPlaceholder('请输入手机验证码').fill('246810')
  await page.getByRole('button', { name: '绑定' }).click()
  await page.getByRole('button', { name: '绑定手机号 13700000099' }).waitFor()

  await page.getByRole('button', { name: '绑定邮箱' }).click()
  await page.getByRole('button', { name: '更换邮箱' }).click()
  await page.getByPlaceholder('请输入电子邮箱').fill('wang@')
  await page.getByRole('button', { name: '绑定' }).click()
  await said('邮箱格式不正确')
  await page.getByPlaceholder('请输入电子邮箱').fill('wang@example.com ') // as a keyboard completes it
  await page.getByRole('button', { name: '绑定' }).click()
  await said('发送成功，请查看邮件并绑定您的账户。')
  await page.getByRole('button', { name: '绑定邮箱 wang@example.com' }).waitFor()
  // `find` takes the first such call. Since that one already holds the full address, 'wang@' never
  // reached the service, and the space typed at the end was cut off before sending.
  expect(service.calls.find(({ route }) => route.endsWith('ModifyEmail'))!.sent).toEqual({
    oldemail: 'staff3@example.com',
    email: 'wang@example.com',
  })

  // Signing in with the new number and the new password shows that the service has taken over both
  // changes, not just the pages.
  await page.getByRole('button', { name: '退出登录' }).click()
  await page.getByPlaceholder('请输入手机号/邮箱').fill('13700000099')
  await page.getByPlaceholder('请输入密码').fill('Morning8')
  await page.getByRole('button', { name: '登录' }).click()
  await page.waitForURL(/news/)
})

test('a withdrawal is filed once, for the amount that was typed, and found in the list', async () => {
  const { page, service } = await openApp({ at: 'pages/my/set/withdrawList' })
  await page.getByText('已驳回').waitFor()
  await page.getByRole('button', { name: '新建' }).click()
  await page.getByText('当前余额688.5元').waitFor()
  // 20 is below the minimum of 50, but the box still has the focus when the page is left, so the
  // complaint could come up on the way out.
  await page.getByPlaceholder('请输入提现金额').fill('20')
  await page.goBack()
  // Counting the alerts before the form has gone would be too early to notice a late one.
  await page.getByText('当前余额').waitFor({ state: 'detached' })
  expect(await page.getByRole('alert').count()).toBe(0) // nobody minds the amount any more
  service.refuse('MyWallet', '钱包正在结算')
  await page.getByRole('button', { name: '新建' }).click()
  await page.getByText('钱包正在结算').waitFor()
  await page.getByRole('button', { name: '重试' }).click()
  await page.getByText('当前余额688.5元').waitFor()
  await page.getByPlaceholder('请输入提现金额').fill('20')
  // Moving to another box is what sets off the check of the amount.
  await page.getByPlaceholder('请输入开户行名称').click()
  await page.getByText('“提现金额”不能少于50').waitFor()
  const confirm = page.getByRole('button', { name: '确定' })
  // The phone number is left out on purpose and the amount stays at 20, so the first confirmation
  // stops at the number and the next one at the amount.
  for (const [name, text] of [
    ['开户行名称', '招商银行杭州分行'],
    ['账户名称', '林晓峰'],
    ['银行账号', '6225880100001234'],
    ['身份证号码', '330102198503120011'],
  ])
    await page.getByPlaceholder(`请输入${name}`).fill(text)
  await confirm.click()
  await page.getByText('请填写手机号').waitFor()
  await page.getByPlaceholder('请输入手机号').fill('13800000001')
  await confirm.click()
  await page.getByRole('alert').getByText('提现金额不能少于50元').waitFor()
  await page.getByPlaceholder('请输入提现金额').fill('88.5')
  // The second click comes before the first can have been answered, and must not file a second
  // withdrawal.
  await confirm.dblclick()
  await page.getByText('提现成功').waitFor()

  await page.getByText('招商银行杭州分行').click()
  await page.getByText('6225880100001234').waitFor()
  const filed = service.calls.filter(({ route, answer }) => route.endsWith('/Withdraw') && answer === 200)
  // An array given to `toMatchObject` must match in length too, so exactly one filing went
  // through. The amount is sent as the text that was typed, the balance as a number.
  expect(filed.map(({ sent }) => sent)).toMatchObject([{ amount: '88.5', balance: 688.5, loweramount: 50 }])
})

test('the invitation link goes whole into its code, and is passed on', async () => {
  const { page, service } = await openApp({ phone: {} })
  const codes: string[] = []
  page.on('request', (request) => {
    // `searchParams` undoes the encoding. Had the link been put in raw, its `&E=1` would count as
    // a parameter of the request and `Url` would end at `?I=1`.
    if (request.url().includes('/QRCode')) codes.push(new URL(request.url()).searchParams.get('Url')!)
  })
  const letGo = service.hold('MyWallet')
  await page.getByRole('button', { name: '我的' }).click()
  await page.getByRole('button', { name: '推荐给朋友' }).click()
  // With the balance still held, the page has to show a zero amount rather than stay blank.
  await page.getByText('提现金额不能低于0.00元').waitFor()
  service.refuse('QRCode', '', 502)
  letGo()
  await page.getByText('688.5元').waitFor()
  await page.getByRole('button', { name: '二维码加载失败' }).click()
  const code = page.getByAltText('邀请二维码')
  // `naturalWidth` is 0 until a picture has really been loaded, which mere presence of the element
  // would not tell.
  await expect.poll(() => code.evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBeGreaterThan(0)
  const link = `${service.url}/Invite?I=1&E=1`
  await page.getByRole('button', { name: '分享链接' }).click()
  await page.getByText('已复制到剪贴板').waitFor()
  await page.getByRole('button', { name: '微信' }).click()
  await expect.poll(() => leftThePhone(page)).toContainEqual(['copy', link])
  await expect
    .poll(async () => (await leftThePhone(page)).at(-1))
    .toMatchObject(['share', { picture: 'image/svg+xml' }])
  // The code may be requested repeatedly, as after the failed load, so the requests are reduced to
  // the distinct links.
  expect([...new Set(codes)]).toEqual([link])

  await page.getByRole('button', { name: '我要提现' }).click()
  await page.getByText('当前余额').waitFor()
  // Going back reads the wallet again. When that fails the page says so, and a tap on the notice
  // repeats the reading.
  service.lose('MyWallet')
  await page.goBack()
  await page.getByText('网络不给力').click() // the balance may be an old one
  await page.getByText('我的账户余额').waitFor()
})

test('the invitation is passed on also where the browser has no clipboard, or no longer shares', async () => {
  const { page, service, context, settled } = await openApp({ at: 'pages/my/set/recommend' })
  const saved: string[] = []
  page.on('download', (file) => saved.push(file.suggestedFilename()))
  // The second argument of `DOMException` is its name, by which a closed share sheet can be told
  // from a forbidden one. `canShare` says yes, so that sharing is really attempted.
  const failToShare = (name: string) =>
    page.evaluate((reason) => {
      const refuse = () => Promise.reject(new DOMException('', reason))
      Object.assign(navigator, { canShare: () => true, share: refuse })
    }, name)
  // Hides the clipboard in this page alone; the tab used for pasting keeps its own `navigator`.
  await page.evaluate(() => Object.defineProperty(navigator, 'clipboard', { value: undefined }))
  await failToShare('AbortError') // the user has closed the share sheet
  await tap(page, '微信')
  // Without waiting for the app to come to rest, a count of 0 could just mean that the notice was
  // not up yet.
  await settled()
  expect(await page.getByRole('alert').count()).toBe(0)
  await failToShare('NotAllowedError')
  await tap(page, '微信')
  await said(page, '图片已保存，可发送给好友')
  await expect.poll(() => saved).toEqual(['分享.svg'])

  await tap(page, '分享链接')
  await said(page, '已复制到剪贴板')
  const mail = await context.newPage()
  // Pastes with the keyboard, so the real clipboard is read. The content is set anew each time,
  // which keeps a second paste from being added to the first. `innerHTML` writes `&` as `&amp;`,
  // hence the expected text below.
  const pasted = async () => {
    await mail.setContent('<p contenteditable>')
    await mail.locator('p').click()
    await mail.keyboard.press('ControlOrMeta+V')
    return mail.locator('p').innerHTML()
  }
  expect(await pasted()).toBe(`${service.url}/Invite?I=1&amp;E=1`)
  await go(page, 'pages/addresslist/inviation/inviation')
  await tap(page, '微信邀请')
  await said(page, '内容已复制，可粘贴给好友')
  expect(await pasted()).toBe(`林晓峰邀请你加入澄屿商贸有限公司${service.url}/InviteStaff?I=1`)
})

test('a picture that the storage refuses leaves the old one; losing the network signs nobody out', async () => {
  const { page, service } = await openApp({ at: 'pages/my/set/set' })
  const picture = page.getByRole('button', { name: '更换头像' })
  const shown = () => picture.locator('img').getAttribute('src')
  async function replace() {
    // The wait begins before the click, as the event could otherwise pass unnoticed.
    const chooser = page.waitForEvent('filechooser')
    await picture.click()
    await (await chooser).setFiles('public/static/images/update-top.png')
    await page.getByRole('button', { name: '确定' }).click()
  }
  async function failToReplace() {
    const before = await shown()
    // Holding this answer keeps the chosen picture on display long enough to be seen; then the
    // upload fails and the old address must return.
    const letGo = service.hold('GetFace')
    await replace()
    await expect.poll(shown).not.toBe(before)
    letGo()
    await expect.poll(shown).toBe(before)
    await page.getByText('头像上传失败，请重试').waitFor()
  }
  // The chooser is opened and never answered. The button must not stay blocked by it, since the
  // replacements below use it again.
  await Promise.all([page.waitForEvent('filechooser'), picture.click()]) // given up, and the phone doesn't tell
  service.refuse('storage/face', { error: 'expired token' }, 401)
  await failToReplace()

  service.lose('api/reload')
  await Promise.all([page.waitForEvent('requestfailed', (request) => request.url().includes('api/reload')), replace()])
  await expect.poll(() => picture.isEnabled()).toBe(true)
  // The new picture still shows from the browser's memory: a lost `api/reload` neither takes it
  // back nor ends the session.
  expect(await shown()).toMatch(/^blob:/)
  // `fulfill` answers with status 200 unless told otherwise, so the failure has to be recognised
  // from the body.
  await bend(page, '**/storage/face', (route) => route.fulfill({ body: '<html>' }), { times: 1 })
  await failToReplace()

  await replace()
  await expect.poll(shown).toMatch(/upload\/face\/.+jpg/)
  // The address may be relative, so it is resolved against the service. What is stored is a JPEG
  // although a PNG was chosen.
  const stored = await page.request.get(new URL((await shown())!, service.url).href)
  expect([stored.status(), stored.headers()['content-type']]).toEqual([200, 'image/jpeg'])
})
