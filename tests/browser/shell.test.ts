/*
 * Walks the app through the phone shell in one long test, whose steps build on each other: an old
 * session moves to protected storage, the back key leads home and then minimizes the app, and a
 * pushed reminder becomes a notification that opens its document. The maps and lists filled by the
 * plugin answers are what the test inspects.
 */
import { expect, test } from 'vitest'
import { openApp, watchProblems } from './app'
import { playShell } from './shell'

interface Request {
  url: string
  method: string
  headers: Record<string, string>
  data?: string
}
/**
 * Runs in Node, not in the page, so these requests never show among the page's own.
 */
const ask = async ({ url, method, headers, data }: Request) => {
  const answer = await fetch(url, { method, headers, body: data })
  return { status: answer.status, headers: {}, url, data: await answer.json() }
}

test('in the phone shell: own HTTP client, protected session, back key, notifications', async () => {
  const { context, service } = await openApp({ as: '' })
  // A fresh page, since the shell must be in place before the app loads.
  const page = await context.newPage()
  const problems = watchProblems(page)
  const kept = new Map<string, string>()
  const shown: { id: number; extra: object }[] = []
  const phone = await playShell(page, {
    'CapacitorHttp.request': ask,
    'SecureStorage.internalGetItem': ({ prefixedKey }: { prefixedKey: string }) => ({
      data: kept.get(prefixedKey) ?? null,
    }),
    'SecureStorage.internalSetItem': ({ prefixedKey, data }: Record<string, string>) =>
      void kept.set(prefixedKey, data),
    'Badge.isSupported': () => ({ isSupported: true }),
    'LocalNotifications.schedule': ({ notifications }: { notifications: typeof shown }) =>
      void shown.push(...notifications),
  })
  const asked: string[] = []
  page.on('request', (request) => asked.push(new URL(request.url()).pathname))

  // an earlier version has left the session in the open
  const session = service.signIn('13800000001')
  await page.addInitScript((record) => {
    // Init scripts run at each load; this keeps a later one from putting the old session back.
    if (localStorage.length) return
    localStorage.setItem('launchFlag', 'true')
    localStorage.setItem('StaffData', JSON.stringify(record))
  }, session)
  await page.goto(service.url)
  await page.waitForURL(/news/)
  expect([...kept.values()].join()).toContain(session.token)
  expect(await page.evaluate(() => localStorage.getItem('StaffData'))).toBe(null)
  // Every service call must have gone through the native client.
  expect(asked.filter((path) => path.startsWith('/api/'))).toEqual([])

  await page.evaluate(() => {
    location.hash = '/pages/fs/incomedaily/list/list'
  })
  await page.waitForURL(/incomedaily/)
  await phone.tell('App.backButton')
  await page.waitForURL(/news/)
  await phone.tell('App.backButton')
  await expect.poll(() => phone.calls).toContain('App.minimizeApp')

  const company = service.companies[0]
  // Repeated until the push reports a receiver; the reminder below is sent only once.
  await expect.poll(() => company.push([session.id], { type: 'Broadcast' })).toBeGreaterThan(0)
  company.push([session.id], {
    type: 'remind',
    data: { id: 0, type: 600, relationid: 5, remarks: '收入单待审核', date: '' },
  })
  await expect.poll(() => shown.length).toBe(1)
  await phone.tell('LocalNotifications.localNotificationActionPerformed', { notification: shown[0] })
  await page.waitForURL(/incomedaily\/views\/views\?id=5/)
  expect(problems).toEqual([])
})
