import { expect, test } from 'vitest'
import { openToLinks, routes } from '../../../src/app.config'
import { openApp } from '../app'
import { asOwner, followLink, go, isAt, lastTo, leftThePhone, pickIn, said, sees, tap, top, wireTo } from '../steps'

test('what stands in a link adds nothing to a request', async () => {
  const app = await openApp()
  for (const [page, route, wire] of [
    ['fs/incomedaily/views/views?id=1%26Ids%3D2', 'IncomeDaily/views', { Id: '1&Ids=2' }],
    ['crm/customer/views/views?id=1%26Ids%3D2', 'crm/customer/view', { Id: '1&Ids=2' }],
    ['crm/remind/list/list?type=Customer&id=1%23%26x=2', 'Customer/Remind/List', { Id: '1#&x=2' }],
  ] as const) {
    await go(app, `pages/${page}`)
    await expect.poll(() => wireTo(app, route)).toEqual([wire])
  }
})

test('a link acts on nothing that it does not show, whatever it says; the app itself opens the same page', async () => {
  const app = await openApp()
  const addresses = [
    'fa/borrowrecover/recover/recover?id=2',
    'fa/borrowrecover/recover/recover?id=2&x=/views?id=2',
    'fs/incomedaily/views/views?id=2,3,5',
    'apv/detail/Agree/Agree?id=6&type=薪资调整&applyid=4',
    'apv/detail/Comment/Comment?id=6',
    'fs/receivable/createdetails/createdetails?id=5&customername=散客&unpaidamount=1',
    'sys/netDisk/move/move?operation=移动&data={"pid":0,"dirids":"1"}',
    'crm/follow/create/create?relationid=2&type=1&customerid=2&relationname=散客',
    'fs/x/../../fa/borrowrecover/recover/recover?id=2',
    'crm/customer/edit/batchedit?ids=2,3,5',
  ]
  for (const address of addresses) await followLink(app, `pages/${address}`)
  await said(app, '该页面无法通过链接打开，请从应用中进入')
  await app.settled()
  expect(await app.page.locator('[data-page]').count()).toBe(1)
  await go(app, `pages/${addresses[0]}`)

  const start = await app.context.newPage()
  await start.goto(`${app.service.url}/#//[`)
  await isAt(start, 'news/news')
  await start.goto(`${app.service.url}/?#/pages/${addresses[0]}`)
  await said(start, '该页面无法通过链接打开，请从应用中进入')
  await start.reload()
  await isAt(start, 'news/news')
  expect(await start.locator('[data-page]').count()).toBe(1)
})

test('a link in a text opens the record that it names, and nothing that acts on one', async () => {
  const app = await openApp()
  const link = (text: string, page: string) => `<a href="/pages/fa/borrowrecover/${page}?id=2">${text}</a>`
  const Remarks = `周会 ${link('确认参加', 'recover/recover')} ${link('投影仪', 'views/views')}`
  asOwner(app, 'POST oa/create', { type: 5, FinishTime: '2026-05-13 10:00', Remarks })
  await go(app, 'pages/oa/list/schedule/schedule')
  await top(app).getByText('周会').click()
  await isAt(app, 'oa/detail/detail')
  await top(app).getByText('确认参加').click()
  await said(app, '该页面无法通过链接打开，请从应用中进入')
  await top(app).getByText('投影仪').click()
  await isAt(app, 'fa/borrowrecover/views/views')
})

test('a link leads to no button that would send for a record that is not there', async () => {
  const app = await openApp()
  const faults: string[] = []
  for (const path of routes.keys()) {
    const address = `${path}?id=987654`
    if (!openToLinks.test(`/${address}`)) continue
    await followLink(app, address)
    await isAt(app, path.slice('pages/'.length))
    await app.settled()
    const names = await top(app)
      .getByRole('button')
      .evaluateAll((all) => all.map((one) => one.ariaLabel ?? one.textContent!.trim()))
    const sending = names.filter((name) => !['返回', '重试', '筛选'].includes(name))
    if (sending.length) faults.push(`${path}: ${sending.join()}`)
  }
  expect(faults).toEqual([])
})

test('a browser that loads the tab again brings back what the user had, and keeps none of it after signing out', async () => {
  const app = await openApp({ at: 'pages/crm/customer/views/views?id=1' })
  const kept = () => app.page.evaluate(() => JSON.stringify([sessionStorage, history.state]))
  await tap(app, '写更进')
  await isAt(app, 'crm/follow/create/create')
  await app.page.reload()
  await isAt(app, 'crm/follow/create/create')
  await sees(app, '杭州岚舟贸易有限公司')

  await go(app, 'pages/crm/opportunity/views/views?id=1')
  await top(app).getByRole('region', { name: '联系人' }).getByRole('button').last().click()
  await isAt(app, 'crm/opportunity/contacts/save')
  const name = top(app).getByRole('button', { name: /^联系人 / })
  const before = await name.innerText()
  await expect.poll(kept).toContain('contactsid')
  await app.page.reload()
  await isAt(app, 'crm/opportunity/contacts/save')
  expect(await name.innerText()).toBe(before)
  // some browsers restore a tab without what it had stored
  await app.page.evaluate(() => sessionStorage.removeItem('given'))
  await app.page.reload()
  await said(app, '该页面无法通过链接打开，请从应用中进入')

  await go(app, 'pages/hr/staff/views/views?id=5')
  await tap(app, '薪酬')
  await pickIn(app, '日工资规则', '按实际工作日计薪')
  await lastTo(app, 'staff/BatchEdit').toMatchObject({ Type: 1 })
  await app.page.reload()
  await isAt(app, 'hr/staff/views/remuneration/remuneration')
  await sees(app, '按实际工作日计薪')

  await go(app, 'pages/my/set/securitySetting/securitySetting')
  await tap(app, '退出登录')
  await isAt(app, 'account/login/login')
  expect(await kept()).not.toContain('contactsid')
})

test("a text's links call, write and open other sites", async () => {
  const app = await openApp({ phone: {} })
  const links = [
    ['tel:+86%20571-8800转12', 'talk', 'tel:+865718800,12'],
    ['MAILTO:a.b@example.com?subject=1', 'talk', 'mailto:a.b@example.com'],
    ['sms:13800000001', 'talk', 'sms:13800000001'],
    ['//example.com/a?b=1', 'open', 'http://example.com/a?b=1'],
    ['https://example.com/100%', 'open', 'https://example.com/100%'],
  ]
  const Remarks = `周会${links.map(([href], i) => `<a href="${href}">（${i}）</a>`).join('')}`
  asOwner(app, 'POST oa/create', { type: 5, FinishTime: '2026-05-13 10:00', Remarks })
  await go(app, 'pages/oa/list/schedule/schedule')
  await top(app).getByText('周会').click()
  await isAt(app, 'oa/detail/detail')
  for (const i of links.keys()) await top(app).getByText(`（${i}）`).click()
  const left = await leftThePhone(app)
  expect(left.filter(([what]) => what !== 'badge')).toEqual(links.map(([, ...what]) => what))
})

test('files that are chosen after the browser has lost their form do not vanish without a word', async () => {
  const app = await openApp({ at: 'pages/fs/supplier/create/create' })
  await tap(app, '添加附件')
  await tap(app, '企业网盘')
  await isAt(app, 'sys/netUpload/netUpload')
  await app.page.reload()
  await top(app).getByText('公司制度').click()
  await top(app).getByText('考勤管理制度.docx').click()
  await tap(app, '确定')
  await said(app, '原页面已关闭，请重新打开后再添加文件')
})

test('a link does not stand for a scan', async () => {
  const app = await openApp({ at: 'pages/sys/scan/scan?id=1' })
  await sees(app, '二维码已失效。')
  expect(await app.page.getByRole('button', { name: '确认登录' }).count()).toBe(0)
})

test('in a page that frames the app, which could lay its own buttons over those of the app, the frame stays empty', async () => {
  const { page, service } = await openApp({ at: 'pages/apv/detail/detail?id=1' })
  const body = `<iframe src="/#/pages/apv/detail/detail?id=1"></iframe>`
  await page.route('**/prize', (route) => route.fulfill({ contentType: 'text/html', body }))
  await page.goto(`${service.url}/prize`)
  const [, frame] = page.frames()
  await frame.waitForLoadState('networkidle') // an app that starts asks the service
  expect(await frame.locator('#app > *').count()).toBe(0)
})
