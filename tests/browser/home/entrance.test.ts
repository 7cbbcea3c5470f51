/*
 * Walks a newcomer from the guide to the news page, with the mistakes people make on the way: a
 * wrong password, a missing account, a wrong code and two passwords that differ. Each refusal has
 * to leave the form usable, as the next step goes on from there. The second test only checks that
 * the sign-in page appears when storage is blocked.
 */
import { expect, test } from 'vitest'
import { openApp } from '../app'

test('from the guide through a wrong password and a reset into the app', async () => {
  const { page, service } = await openApp({ as: '' })
  await page.getByRole('button', { name: 'HR·人事' }).click() // the last dot
  await page.getByRole('button', { name: '立即体验' }).click()
  await page.getByPlaceholder('请输入手机号/邮箱').fill('13800000003')
  await page.getByPlaceholder('请输入密码').fill('wrong')
  await page.getByRole('button', { name: '登录' }).click()
  await page.getByText('账号或密码错误').waitFor()

  await page.getByRole('button', { name: '忘记密码' }).click()
  await page.getByRole('button', { name: '获取验证码' }).click()
  await page.getByText('请填写账号', { exact: true }).waitFor()
  await page.getByPlaceholder('请输入手机号码/邮箱').fill('13800000003')
  await page.getByRole('button', { name: '获取验证码' }).click()
  await page.getByText('验证码已发送').waitFor()
  await page.getByPlaceholder('请输入手机验证码').fill('111111')
  await page.getByRole('button', { name: '下一步' }).click()
  await page.getByText('验证码错误').waitFor()
  await page.getByPlaceholder('请输入手机验证码').fill('246810')
  await page.getByRole('button', { name: '下一步' }).click()
  await page.getByPlaceholder('请输入新密码').fill('morning8')
  await page.getByPlaceholder('请填写确认密码').fill('morning9')
  await page.getByRole('button', { name: '下一步' }).click()
  await page.getByText('密码和确认密码不匹配').waitFor()
  await page.getByPlaceholder('请填写确认密码').fill('morning8')
  await page.getByRole('button', { name: '下一步' }).click()
  await page.getByRole('button', { name: '登录系统' }).click()

  // The text starts with an invisible U+2068 and has three full-width digits. It must still be
  // taken for 13800000003.
  await page.getByPlaceholder('请输入手机号/邮箱').fill('\u2068１３８00000003') // copied, and from a Chinese keyboard
  await page.getByPlaceholder('请输入密码').fill('morning8')
  await page.getByRole('button', { name: '登录' }).click()
  await page.waitForURL(/news/)
  // Signing in must not be followed by a call that reloads the session.
  expect(service.calls.map(({ route }) => route)).not.toContain('GET /api/reload')
})

test('a browser that blocks all cookies, and with them every storage, still shows the way in', async () => {
  const { page } = await openApp({ as: '' })
  // An init script runs before the scripts of the page, but only from the next load on, hence the
  // reload below. The getters throw as soon as the storage is touched, before any method of it is
  // called.
  await page.addInitScript(() => {
    const blocked = {
      get() {
        throw new DOMException('Access is denied', 'SecurityError')
      },
    }
    Object.defineProperties(globalThis, { localStorage: blocked, sessionStorage: blocked })
  })
  await page.reload()
  await page.getByRole('button', { name: '跳过' }).first().click()
  await page.getByPlaceholder('请输入密码').waitFor()
})
