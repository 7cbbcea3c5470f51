/*
 * Runs the app in a browser page as if inside the phone shell, with native plugin calls answered
 * by functions kept here. Most tests go through openShell, which starts a service, prepares the
 * played plugins and a signed-in session, loads the app and hands back records of what was stored,
 * asked, uploaded and called. Tests of a failing start or a first launch build their page
 * themselves. Native events are sent in with phone.tell, and the page, those records and the
 * service's own calls are then checked. Routes, plugins and init scripts must be in place before
 * the page is loaded.
 */
import { basename, dirname } from 'node:path'
import { KeychainAccess } from '@aparajita/capacitor-secure-storage'
import type { Page } from 'playwright-core'
import { expect, test, vi } from 'vitest'
import { openApp, watchProblems } from '../app'
import { act, download, offersSaved, putOnDisk, tapText } from '../disk/steps'
import { answerChooser, go, leftThePhone, lookAway, said, setSeen, tap, top } from '../steps'
import { playFiles, playShell, serveApp } from './shell'

/**
 * What the app hands to the native HTTP client. In this file the name hides the browser's own
 * Request type. The body is already text, and is absent when there is nothing to send.
 */
interface Request {
  url: string
  method: string
  headers: Record<string, string>
  data?: string
}
/** The service names its own addresses as it would behind a proxy that does the encryption. */
const ask = async ({ url, method, headers, data }: Request) => {
  const answer = await fetch(url, { method, headers, body: data })
  const text = (await answer.text()).replaceAll(new URL(url).origin, 'http://files.test')
  return { status: answer.status, headers: Object.fromEntries(answer.headers), url, data: JSON.parse(text) }
}

/** An earlier version has left the session in the open. */
async function openShell(answers: Parameters<typeof playShell>[1], system?: 'android' | 'ios') {
  const { context, service } = await openApp({ as: '' })
  const page = await context.newPage()
  const problems = watchProblems(page)
  // Stands in for the phone's secure storage, key by key. Backup gathers keys that were ever
  // written with an access other than "this device only after first unlock"; removing a key does
  // not take it out again.
  const kept = new Map<string, string>()
  const backup = new Set<string>()
  const home = await serveApp(service.url)
  const files = await playFiles(page, system)
  // Later entries win: a test's own answers come last and can replace the HTTP client, the file
  // plugins or the storage given here.
  const played = {
    'CapacitorHttp.request': ask,
    ...files.answers,
    'SecureStorage.internalGetItem': ({ prefixedKey }: { prefixedKey: string }) => ({
      data: kept.get(prefixedKey) ?? null,
    }),
    'SecureStorage.internalSetItem': ({ prefixedKey, data, access }: Record<string, string> & { access: number }) => {
      kept.set(prefixedKey, data)
      if (access !== KeychainAccess.afterFirstUnlockThisDeviceOnly) backup.add(prefixedKey)
    },
    'SecureStorage.internalRemoveItem': ({ prefixedKey }: Record<string, string>) => void kept.delete(prefixedKey),
    ...answers,
  }
  const phone = await playShell(page, played, system)
  const uploads: string[] = []
  // The host files.test is not real, so uploads from the page are answered here. The page has
  // another origin, and without the CORS header the browser would withhold the answer.
  await page.route('https://files.test/**', (route) => {
    uploads.push(route.request().url())
    return route.fulfill({ json: { url: 'upload/1.txt' }, headers: { 'Access-Control-Allow-Origin': '*' } })
  })
  const asked: string[] = []
  // Sees only what the page itself requests. Calls through the native client are made by ask,
  // outside the page, and do not show up here.
  page.on('request', (request) => asked.push(new URL(request.url()).pathname))
  const session = service.signIn('13800000001')
  // Init scripts run at every load, not just the first. The flag keeps the session from being put
  // back on a reload, which would sign the user in again after signing out.
  await page.addInitScript((record) => {
    if (localStorage.getItem('launchFlag')) return
    localStorage.setItem('launchFlag', 'true')
    localStorage.setItem('StaffData', JSON.stringify(record))
  }, session)
  await page.goto(home)
  // Reaching the news page shows that the session was accepted, so tests begin with a signed-in
  // user.
  await page.waitForURL(/news/)
  return { page, service, session, phone, kept, backup, files, uploads, asked, problems }
}

test('in the phone shell: own HTTP client, protected session, back key, notifications', async () => {
  const shown: { id: number; extra: object }[] = []
  const { page, service, session, phone, kept, backup, asked, problems } = await openShell({
    'Badge.isSupported': () => ({ isSupported: true }),
    'LocalNotifications.schedule': ({ notifications }: { notifications: typeof shown }) =>
      void shown.push(...notifications),
  })
  // The session has moved: its token is in secure storage, and the open copy in localStorage is
  // gone.
  expect([...kept.values()].join()).toContain(session.token)
  expect([...backup]).toEqual([]) // it would carry the session to the next phone
  expect(await page.evaluate(() => localStorage.getItem('StaffData'))).toBe(null)
  // Service calls have to go through the native client, so the page itself requests no /api/ path.
  expect(asked.filter((path) => path.startsWith('/api/'))).toEqual([])

  await page.evaluate(() => {
    location.hash = '/pages/fs/incomedaily/list/list'
  })
  await page.waitForURL(/incomedaily/)
  // The first press leads from the list to the news page. With nothing left to go back to, the
  // second one puts the app in the background.
  await phone.tell('App.backButton')
  await page.waitForURL(/news/)
  await phone.tell('App.backButton')
  await expect.poll(() => phone.calls).toContain('App.minimizeApp')

  const company = service.companies[0]
  // A push returns how many it reached. It is repeated until that is more than 0, that is, until
  // the app's line is open, or the reminder sent next could be lost.
  await expect.poll(() => company.push([session.id], { type: 'Broadcast' })).toBeGreaterThan(0)
  company.push([session.id], {
    type: 'remind',
    data: { id: 0, type: 600, relationid: 5, remarks: '收入单待审核', date: '' },
  })
  await expect.poll(() => shown.length).toBe(1)
  // The notification is handed back just as it was scheduled, so its extra data must be enough to
  // find the page: relationid 5 opens the view with id=5.
  await phone.tell('LocalNotifications.localNotificationActionPerformed', { notification: shown[0] })
  await page.waitForURL(/incomedaily\/views\/views\?id=5/)
  expect(problems).toEqual([])
})

test("Android's push service sends a message field by field, each as a text", async () => {
  const shown: { body: string }[] = []
  const { page, service, session, phone, problems } = await openShell({
    'Badge.isSupported': () => ({ isSupported: true }),
    'LocalNotifications.schedule': ({ notifications }: { notifications: typeof shown }) =>
      void shown.push(...notifications),
  })
  // The remark looks like a number on purpose. After the fields have been parsed it must still
  // reach the notification as the text '2026'.
  const reminder = { id: 0, type: 600, relationid: 5, remarks: '2026', date: '' }
  // The values are all texts: the reminder is JSON within a string, the company's id is a string,
  // and the receivers are a list written out as text.
  const data = {
    ...{ type: 'remind', data: JSON.stringify(reminder) },
    ...{ enterpriseid: String(service.companies[0].id), staffid: `[7,${session.id}]` },
  }
  await page.locator('nav b').waitFor() // else the first count may come later, and replace these
  await phone.tell('PushNotifications.pushNotificationReceived', { data })
  await expect.poll(() => shown).toMatchObject([{ body: '2026' }])
  const badge = page.getByRole('button', { name: '消息' })
  await phone.tell('PushNotifications.pushNotificationReceived', { data: { type: 'RemindCount', count: '{"fs":77}' } })
  await badge.getByText('77').waitFor()
  await phone.tell('PushNotifications.pushNotificationActionPerformed', { notification: { data } })
  await page.waitForURL(/incomedaily\/views\/views\?id=5/)
  expect(problems).toEqual([])
})

test('a phone that wakes up learns what it has missed, though its line for pushes still seems to be open', async () => {
  const { page, service, session, asked, problems } = await openShell({})
  const company = service.companies[0]
  const badge = async () => Number(await page.locator('nav b').innerText())
  // Counts how often the page has opened its line for pushes.
  const lines = () => asked.filter((path) => path === '/push').length
  const knows = (name: string) =>
    page.evaluate((who) => localStorage.getItem('StaffAndDepartment')!.includes(who), name)
  await expect.poll(() => company.push([session.id], { type: 'Broadcast' })).toBeGreaterThan(0)
  await page.locator('nav').getByText('应用').click()
  // Taken once the line is open, so that later changes can be measured against them.
  const [unread, before] = [await badge(), lines()]

  await lookAway(page, 30)
  // From here a push reaches nobody, though the page's line is not closed. The new reminder and
  // the new colleague can therefore only become known if the app reads again by itself.
  const dead = vi.spyOn(company, 'push').mockReturnValue(0)
  await lookAway(page, 61, () => {
    company.people.add({ ...company.people.get(2), name: '新同事' })
    company.call(company.people.get(2), 'CALL Remind/Send', { staffid: 1, type: 600, relationid: 1, remarks: '待审核' })
  })
  await expect.poll(badge).toBe(unread + 1)
  await expect.poll(() => knows('新同事')).toBe(true)
  // Two absences, one new line: the app must not open another each time it is looked at.
  expect(lines()).toBe(before + 1)
  // With real pushes back, the count of 42 has to arrive over the new line.
  dead.mockRestore()
  company.push([session.id], { type: 'RemindCount', count: { fs: 42 } })
  await expect.poll(badge).toBe(42)
  expect(problems).toEqual([])
})

test('the push service knows the phone only while somebody is signed in, and the service learns its token at once', async () => {
  const named: string[] = []
  const { page, phone, asked, problems } = await openShell({
    'CapacitorHttp.request': (request: Request) => {
      // Notes the ClientId header of each native request before passing it on; this is where the
      // service learns the push token.
      named.push(request.headers.ClientId)
      return ask(request)
    },
  })
  // The prefix "PushNotifications." has 18 characters, so slicing leaves just "register" or
  // "unregister", in the order of the calls.
  const calls = () =>
    phone.calls.filter((call) => /PushNotifications.(un)?register/.test(call)).map((call) => call.slice(18))
  await expect.poll(calls).toEqual(['register'])
  await phone.tell('PushNotifications.registration', { value: 'token' })
  await expect.poll(() => named).toContain('token')

  await go(page, 'pages/my/set/securitySetting/securitySetting')
  // Marks the end of the requests made so far, so that only a push line opened after signing out
  // counts.
  const lines = asked.length
  await tap(page, '退出登录')
  await page.getByPlaceholder('请输入密码').waitFor()
  await expect.poll(calls).toEqual(['register', 'unregister'])
  await expect.poll(() => asked.slice(lines)).toContain('/push') // should the next user's registration fail
  // Starting with nobody signed in unregisters once more and must not register.
  await page.reload()
  await expect.poll(calls).toEqual(['register', 'unregister', 'unregister'])
  expect(problems).toEqual([])
})

test('a phone that wakes up before its network reads what it has missed once that is back, also with a push service', async () => {
  let offline = false
  const lost: string[] = []
  const { page, service, phone, problems } = await openShell({
    'CapacitorHttp.request'(request: Request) {
      // While offline is set, a request is noted and left hanging; it never reaches the service.
      // The service's own list of calls therefore counts only readings that got through.
      if (!offline) return ask(request)
      lost.push(new URL(request.url).pathname)
      return new Promise(() => {}) // a phone may wait long before it gives up
    },
  })
  const register = () => phone.tell('PushNotifications.registration', { value: 'token' })
  await register()
  const reloads = () => service.calls.filter(({ route }) => route === 'GET /api/reload').length
  await expect.poll(reloads).toBe(2) // at the start, and for the new token

  const findNetwork = async () => {
    offline = false
    await phone.tell('Network.networkStatusChange', { connected: true, connectionType: 'wifi' })
  }
  const wakeWithout = async () => {
    offline = true
    // Emptied for each round, or the second one would pass at once on what the first had lost.
    lost.length = 0
    await lookAway(page, 61)
    // The phone names the same token again on waking. The network may come back only after the
    // reading has been tried and lost, which the next line waits for.
    await register()
    await expect.poll(() => lost).toContain('/api/reload')
  }

  await wakeWithout()
  await findNetwork()
  await expect.poll(reloads).toBe(3)

  await wakeWithout()
  // Now the network returns while the app is out of sight. The missed reading must still be made
  // by the time the user is back, raising the count from 3 to 4.
  await setSeen(page, false) // the user switches it on in the phone's settings
  await findNetwork()
  await setSeen(page, true)
  await expect.poll(reloads).toBe(4)
  expect(problems).toEqual([])
})

test('a file from the folders of a phone is attached, whatever its name, and none that is out of reach; a refused camera is told', async () => {
  // The name holds characters with a meaning of their own in an address: #, %, & and ?. They must
  // be encoded on the way to the plugins and to the page's own request.
  const name = '报价#1 "50%" & 附页?.txt'
  // Undoes the encoding. An unencoded # would end the path, so the folder "合同 #2" would come out
  // cut short, match nothing and be listed as empty.
  const pathOf = (address: string) => decodeURIComponent(new URL(address).pathname)
  const folder = '/storage/emulated/0'
  const { page, problems } = await openShell({
    'Phone.memoryCard': () => ({}),
    'Filesystem.readdir': ({ path }: { path: string }) => ({
      files:
        pathOf(path) === folder
          ? [{ name: '合同 #2', type: 'directory', size: 0 }]
          : pathOf(path) === `${folder}/合同 #2`
            ? [name, '锁定.pdf'].map((name) => ({ name, type: 'file', size: 7 }))
            : [],
    }),
    'Phone.cameraAllowed': () => ({ allowed: false }),
  })
  // Only the file with the odd name can be read. The other one in the folder gets a 404, as if it
  // were out of reach.
  await page.route('**/_capacitor_file_/**', (route) =>
    pathOf(route.request().url()).endsWith(`${folder}/合同 #2/${name}`)
      ? route.fulfill({ body: 'content' })
      : route.fulfill({ status: 404 }),
  )
  await page.evaluate(() => location.assign('#/pages/fs/incomedaily/create/create'))
  for (const button of ['添加附件', '本地文件', 'SD卡', '内存', '合同 #2'])
    await page.getByRole('button', { name: button, exact: true }).click()
  const locked = page.getByRole('checkbox', { name: '锁定.pdf' })
  // Both files are ticked, one of them unreadable, so confirming reports a failure. Once that one
  // is unticked, the same dialog goes on with the other, which is still ticked.
  await locked.click()
  await page.getByRole('checkbox', { name }).click()
  await page.getByRole('button', { name: '确定' }).last().click()
  await said(page, '文件读取失败，请重新选择')
  await locked.click()
  await page.getByRole('button', { name: '确定' }).last().click()
  // 7B is the length of "content", so what was attached is the file that was read, under its full
  // name.
  await page.locator('li').filter({ hasText: name }).getByText('7B').waitFor()

  for (const button of ['添加附件', '照片']) await tap(page, button)
  // Waiting for the chooser starts together with the tap; begun afterwards, it could miss the
  // event. The chooser opens although the camera is refused, and the message is awaited after it
  // has been cancelled.
  await Promise.all([page.waitForEvent('filechooser'), tap(page, '拍照')])
  await page.locator('input[type=file]').dispatchEvent('cancel')
  await page.getByText('无法使用相机，请在系统设置中允许').waitFor()
  expect(problems).toEqual([])
})

test('a start that fails still confirms its version and looks for an update, and asks for no permission', async () => {
  const { context, service } = await openApp({ as: '' })
  const page = await context.newPage()
  const asked: string[] = []
  // The shell is played directly, since openShell waits for the news page, which this start does
  // not reach. Every native request fails, while the stored session is there to be read.
  const phone = await playShell(page, {
    'CapacitorHttp.request': ({ url }: Request) => {
      asked.push(url)
      throw new Error('no network')
    },
    'SecureStorage.internalGetItem': () => ({ data: JSON.stringify(service.signIn('13800000001')) }),
  })
  // Makes this a later launch. The stored session is then not one left over from an earlier
  // installation.
  await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
  await page.goto(service.url)
  await page.getByText('网络不给力，点击屏幕重试').waitFor()
  await expect.poll(() => phone.calls).toContain('LiveUpdate.ready')
  // The check for a new version is tried even though the requests before it have failed too.
  await expect.poll(() => asked.join()).toContain('ver/check')
  expect(phone.calls).not.toContain('LocalNotifications.requestPermissions')
})

test('who installs the app on an iPhone finds nobody signed in, though its keychain has kept the last session', async () => {
  const { context, service } = await openApp({ as: '' })
  const page = await context.newPage()
  // The keychain holds a session, but no launchFlag is set in the page, as after a fresh
  // installation.
  const kept = new Map([['capacitor-storage_StaffData', JSON.stringify(service.signIn('13800000001'))]])
  const answers = {
    'SecureStorage.internalGetItem': ({ prefixedKey }: Record<string, string>) => ({ data: kept.get(prefixedKey) }),
    'SecureStorage.internalRemoveItem': ({ prefixedKey }: Record<string, string>) => void kept.delete(prefixedKey),
  }
  await playShell(page, answers, 'ios')
  await page.goto(await serveApp(service.url))
  await tap(page, '跳过')
  await page.getByPlaceholder('请输入密码').waitFor()
  // The old session is deleted, not merely passed over, so a later start cannot bring it back.
  expect(kept.size).toBe(0)
})

test.each(['android', 'ios'] as const)(
  'on %s a document opens as what it is, and the service\'s "http:" addresses are asked for encrypted',
  async (system) => {
    const { page, service, files, uploads, problems } = await openShell(
      {
        'FileTransfer.downloadFile': async ({ url, path }: { url: string; path: string }) => {
          if (!url.startsWith('https:')) throw new Error('Cleartext HTTP traffic not permitted')
          // The host is made up, so the file is fetched from the running service under the same
          // path.
          const answer = await fetch(url.replace('https://files.test', service.url))
          files.stored.set(path, Buffer.from(await answer.arrayBuffer()))
        },
      },
      system,
    )
    await go(page, 'pages/sys/netDisk/files/files')
    await page.getByText('公司制度').click()
    await page.getByText('员工手册').click()
    await expect.poll(() => files.shown).toMatchObject([{ type: 'application/pdf' }])

    await go(page, 'pages/fs/incomedaily/create/create')
    await tap(page, '添加附件')
    await tap(page, '本地文件')
    const text = { name: '清单.txt', mimeType: 'text/plain', buffer: Buffer.from('content') }
    await answerChooser(page, () => tap(page, '选择手机文件'), text)
    await page.locator('li').filter({ hasText: '清单.txt' }).getByText('7B').waitFor()
    // Uploads follow the same rule: the address was given with http: and is used with https:.
    expect(uploads).toEqual(['https://files.test/storage/object'])
    expect(problems).toEqual([])
  },
)

test('a phone offers each user the own downloads, and keeps no half of a file when it is full', async () => {
  const { page, service, files, problems } = await openShell({
    'FileTransfer.downloadFile': ({ url, path }: { url: string; path: string }) =>
      void files.stored.set(path, Buffer.alloc(url.endsWith('.pdf') ? 4e6 : 7)),
    'Filesystem.appendFile': () => Promise.reject(new Error('no space left')),
    'Filesystem.readdir': ({ directory, path }: { directory: string; path: string }) => ({
      files: [...files.stored.keys()].map(decodeURI).flatMap((uri) => ({
        name: basename(uri),
        type: dirname(uri) === `file:///${directory}/${path}` ? 'file' : 'directory',
        mtime: Date.now(),
      })),
    }),
  })
  await go(page, 'pages/sys/netDisk/files/files')
  await page.getByText('公司制度').click()
  await act(page, '员工手册（2026版）.pdf', '下载')
  await said(page, '下载失败！')
  await download(page, '考勤管理制度.docx')
  // The list holds only the document; the PDF that failed has left nothing behind.
  await offersSaved(page, '考勤管理制度.docx')

  // 52 characters, or 156 bytes in UTF-8. When the saved name is cut, the words after ".apk" are
  // lost, and a harmless-looking name becomes that of an installable app.
  const longName = '助手'.repeat(26)
  putOnDisk({ service }, '公司制度', ['助手.APK', `${longName}.apk 说明`])
  await go(page, 'pages/sys/netDisk/files/files')
  await tapText(page, '公司制度')
  await page.getByText('下载成功。').waitFor({ state: 'detached' }) // that was the table
  await tapText(page, '助手.APK')
  await said(page, '下载成功。')
  await offersSaved(page, '考勤管理制度.docx', '助手.APK')
  // The message for the file before must be gone, or it would be taken for that of the next one.
  await page.getByText('下载成功。').waitFor({ state: 'detached' })
  await tapText(page, `${longName}.apk 说明`)
  await said(page, '下载成功。')
  await offersSaved(page, '考勤管理制度.docx', '助手.APK', `${longName}.apk`) // phones cut long names
  expect(files.shown).toEqual([]) // the phone would install it

  await go(page, 'pages/enterprisechange/enterprisechange')
  // Moves the user to another company. The files saved under the first one must not be offered
  // there, so the last list holds a single name.
  await top(page).getByRole('radio', { checked: false }).click()
  await page.waitForURL(/news/)
  await go(page, 'pages/sys/netDisk/files/files')
  await page.getByText('公司制度').click()
  await download(page, '印章使用管理办法.docx')
  await offersSaved(page, '印章使用管理办法.docx')
  expect(problems).toEqual([])
})

/** How large the page becomes when it is to be twice as large. */
async function enlarge(page: Page) {
  // Uses the DevTools protocol, so it works in Chromium only. A result of 1 means that the page
  // refused to grow; 2 would mean that it followed.
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setPageScaleFactor', { pageScaleFactor: 2 })
  return page.evaluate(() => visualViewport!.scale)
}

test('on ios the tapped field stays above the keyboard, the page keeps its size, and the badge waits for the question about notifications', async () => {
  let allow!: (answer: object) => void
  // The function given to a Promise runs at once, so allow is set before anything can call it.
  // Until then the question about notifications stays open.
  const question = new Promise((answer) => (allow = answer))
  const { page, phone, problems } = await openShell(
    { 'LocalNotifications.requestPermissions': () => question, 'Badge.isSupported': () => ({ isSupported: true }) },
    'ios',
  )
  await expect.poll(() => phone.calls).toContain('LocalNotifications.requestPermissions')
  await go(page, 'pages/fs/incomedaily/create/create')
  const field = page.getByPlaceholder(/备注/).last()
  await field.tap()
  // Plays the keyboard by shrinking the window to a height of 500. The tapped field must then
  // begin above 480, so the page has to scroll it into view.
  await page.setViewportSize({ width: 390, height: 500 })
  await expect.poll(async () => (await field.boundingBox())!.y).toBeLessThan(480)
  expect(await enlarge(page)).toBe(1)

  // Showing a badge needs the same permission, so nothing may be set while the question is open.
  // Once it is granted, the count that was held back has to follow.
  expect(phone.calls).not.toContain('Badge.set')
  allow({ display: 'granted' })
  await expect.poll(() => phone.calls).toContain('Badge.set')
  expect(problems).toEqual([])
})

test("portraits and a notice's pictures come from the service, and no link opens a stored file in the app", async () => {
  // Two spellings of the app's own host: the second has no scheme, a user name, capitals, a port
  // and an encoded slash. Both must be recognised as leading to a stored file.
  const ownHost = ['https://localhost/_capacitor_file_/cache/shown/a.html', '//x@LOCALHOST:8443/..%2fshown/a.html']
  const links = [...ownHost, 'https://example.com/'].map((href, i) => `<a href='${href}'>（${i}）</a>`).join('')
  const { page, problems } = await openShell({
    'CapacitorHttp.request': async (request: Request) => {
      const { data, ...answer } = await ask(request)
      // The markup is put into the JSON text itself. Its attributes use single quotes, because
      // double ones would end the string and make it unparseable.
      const text = JSON.stringify(data).replace('<p>本次更新：', `<p><img src='/upload/face/1.svg'>${links}`)
      return { ...answer, data: JSON.parse(text) }
    },
  })
  for (const [address, place] of [
    ['pages/my/my', 'button[aria-label=更换头像]'],
    ['pages/addresslist/personinfo/personinfo?id=2', 'button[aria-label=查看头像]'],
    ['pages/news/message/message', 'p'],
  ]) {
    await go(page, address)
    const picture = top(page).locator(`${place} img`)
    // A natural width above 0 proves that the picture has loaded, which the address alone would
    // not.
    await expect.poll(() => picture.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBeGreaterThan(0)
    expect(await picture.getAttribute('src')).toContain('/upload/face/')
  }
  await page.evaluate(() => Object.assign(globalThis, { phone: {} }))
  // All three links are clicked, but only the third may leave the app; the first two must do
  // nothing.
  for (const i of [0, 1, 2]) await top(page).getByText(`（${i}）`).click()
  expect(await leftThePhone(page)).toEqual([['open', 'https://example.com/']])
  expect(problems).toEqual([])
})

test('on an iPhone, a minus sign can be typed where less than nothing may be meant', async () => {
  const { page } = await openShell({}, 'ios')
  // The decimal keyboard of an iPhone has no minus key. An opening balance or other costs may be
  // negative and get the full keyboard; a transferred amount may not and keeps the digits.
  for (const [address, box, keys] of [
    ['pages/fs/account/create/create', '期初余额（元）', 'text'],
    ['pages/psi/stock/create/create', '其他费用', 'text'],
    ['pages/fs/billtransfer/create/create', '转账金额（元）', 'decimal'],
  ]) {
    await go(page, address)
    expect(await top(page).getByRole('textbox', { name: box }).getAttribute('inputmode')).toBe(keys)
  }
})
