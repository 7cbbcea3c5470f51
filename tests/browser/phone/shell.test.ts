import { expect, test } from 'vitest'
import { openApp, watchProblems } from '../app'
import { playShell } from './shell'

interface Request {
  url: string
  method: string
  headers: Record<string, string>
  data?: string
}
const ask = async ({ url, method, headers, data }: Request) => {
  const answer = await fetch(url, { method, headers, body: data })
  return { status: answer.status, headers: Object.fromEntries(answer.headers), url, data: await answer.json() }
}

/** An earlier version has left the session in the open. */
async function openShell(answers: Parameters<typeof playShell>[1]) {
  const { context, service } = await openApp({ as: '' })
  const page = await context.newPage()
  const problems = watchProblems(page)
  const kept = new Map<string, string>()
  const phone = await playShell(page, {
    'CapacitorHttp.request': ask,
    'SecureStorage.internalGetItem': ({ prefixedKey }: { prefixedKey: string }) => ({
      data: kept.get(prefixedKey) ?? null,
    }),
    'SecureStorage.internalSetItem': ({ prefixedKey, data }: Record<string, string>) =>
      void kept.set(prefixedKey, data),
    ...answers,
  })
  const asked: string[] = []
  page.on('request', (request) => asked.push(new URL(request.url()).pathname))
  const session = service.signIn('13800000001')
  await page.addInitScript((record) => {
    if (localStorage.getItem('launchFlag')) return
    localStorage.setItem('launchFlag', 'true')
    localStorage.setItem('StaffData', JSON.stringify(record))
  }, session)
  await page.goto(service.url)
  await page.waitForURL(/news/)
  return { page, service, session, phone, kept, asked, problems }
}

test('in the phone shell: own HTTP client, protected session, back key, notifications', async () => {
  const shown: { id: number; extra: object }[] = []
  const { page, service, session, phone, kept, asked, problems } = await openShell({
    'Badge.isSupported': () => ({ isSupported: true }),
    'LocalNotifications.schedule': ({ notifications }: { notifications: typeof shown }) =>
      void shown.push(...notifications),
  })
  expect([...kept.values()].join()).toContain(session.token)
  expect(await page.evaluate(() => localStorage.getItem('StaffData'))).toBe(null)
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

test('a file from the folders of a phone is attached, whatever its name', async () => {
  const name = '报价#1 "50%" & 附页?.txt'
  const pathOf = (address: string) => decodeURIComponent(new URL(address).pathname)
  const folder = '/storage/emulated/0'
  const { page, problems } = await openShell({
    'Phone.memoryCard': () => ({}),
    'Filesystem.readdir': ({ path }: { path: string }) => ({
      files:
        pathOf(path) === folder
          ? [{ name: '合同 #2', type: 'directory', size: 0 }]
          : pathOf(path) === `${folder}/合同 #2`
            ? [{ name, type: 'file', size: 7 }]
            : [],
    }),
  })
  await page.route('**/_capacitor_file_/**', (route) =>
    pathOf(route.request().url()).endsWith(`${folder}/合同 #2/${name}`)
      ? route.fulfill({ body: 'content' })
      : route.abort(),
  )
  await page.evaluate(() => location.assign('#/pages/fs/incomedaily/create/create'))
  for (const button of ['添加附件', '本地文件', 'SD卡', '内存', '合同 #2'])
    await page.getByRole('button', { name: button, exact: true }).click()
  await page.getByRole('checkbox', { name }).click()
  await page.getByRole('button', { name: '确定' }).last().click()
  await page.locator('li').filter({ hasText: name }).getByText('7B').waitFor()
  expect(problems).toEqual([])
})

test('a start that fails still confirms its version and looks for an update, and asks for no permission', async () => {
  const { context, service } = await openApp({ as: '' })
  const page = await context.newPage()
  const asked: string[] = []
  const phone = await playShell(page, {
    'CapacitorHttp.request': ({ url }: Request) => {
      asked.push(url)
      throw new Error('no network')
    },
    'SecureStorage.internalGetItem': () => ({ data: JSON.stringify(service.signIn('13800000001')) }),
  })
  await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
  await page.goto(service.url)
  await page.getByText('网络不给力，点击屏幕重试').waitFor()
  await expect.poll(() => phone.calls).toContain('LiveUpdate.ready')
  await expect.poll(() => asked.join()).toContain('ver/check')
  expect(phone.calls).not.toContain('LocalNotifications.requestPermissions')
})
