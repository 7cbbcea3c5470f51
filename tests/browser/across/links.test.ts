import { expect, test } from 'vitest'
import { openApp } from '../app'
import { go, isAt, said, sees, top, wireTo } from '../steps'

test('what stands in a link adds nothing to a request', async () => {
  const app = await openApp()
  await isAt(app, 'news/news')
  for (const [page, route, wire] of [
    ['fs/incomedaily/views/views?id=1%26Ids%3D2', 'IncomeDaily/views', { Id: '1&Ids=2' }],
    ['crm/customer/views/views?id=1%26Ids%3D2', 'crm/customer/view', { Id: '1&Ids=2' }],
    ['crm/remind/list/list?type=Customer&id=1%23%26x=2', 'Customer/Remind/List', { Id: '1#&x=2' }],
  ] as const) {
    await go(app, `pages/${page}`)
    await expect.poll(() => wireTo(app, route)).toEqual([wire])
  }
})

test('a link to several records at once opens no page that shows one, but the page that is made for them', async () => {
  const app = await openApp()
  await isAt(app, 'news/news')
  await app.page.evaluate(() => location.assign('#/pages/fs/incomedaily/views/views?id=2,3,5'))
  await said(app, '页面不存在')
  await isAt(app, 'news/news')
  await go(app, 'pages/crm/customer/edit/batchedit?ids=2,3,5')
  expect(wireTo(app, 'IncomeDaily/views')).toEqual([])
})

test('a link decides about no request, pays no debt and touches no file or customer that the user has not seen', async () => {
  const app = await openApp()
  await isAt(app, 'news/news')
  for (const page of [
    'apv/detail/Agree/Agree?id=6&type=薪资调整&applyid=4',
    'fs/receivable/createdetails/createdetails?id=5&customername=散客&unpaidamount=1',
    'sys/netDisk/move/move?operation=移动&data={"pid":0,"dirids":"1"}',
    'sys/netDisk/files/save/save?pid=0&id=1&type=1&name=会议',
    'crm/follow/create/create?relationid=2&type=1&customerid=2&relationname=散客',
    'crm/contract/create/create?id=2&name=散客',
  ]) {
    await go(app, `pages/${page}`)
    await sees(app, '数据不存在或已被删除')
    const decisions = top(app).getByRole('button', { name: /确定|保存/ })
    expect(await decisions.count()).toBe(0)
  }
})

test('a link does not stand for a scan', async () => {
  const app = await openApp({ at: 'pages/sys/scan/scan?id=1' })
  await sees(app, '二维码已失效。')
  expect(await app.page.getByRole('button', { name: '确认登录' }).count()).toBe(0)
})
