/*
 * Checks what a person with few rights is offered, and what the service refuses. openWith gives
 * one person of the demo a set of rights inside the service, opens a page as that person, and
 * returns the app with two more tools: hold changes the rights midway, and refusals lists the
 * calls answered with anything but 200. The tests compare both sides, what the page shows and what
 * the service let through.
 */
import { expect, test } from 'vitest'
import { become, openApp } from '../app'
import { box, choose, fill, isAt, pickIn, said, sheet, tap, top } from '../steps'

/** Somebody of the demo, who holds just these rights. */
async function openWith(rights: string[], at: string) {
  const app = await openApp()
  const hold = async (held: string[], place: string) => {
    // The rights are set before become, so the page opens under them. Emptying the record of calls
    // first means refusals counts from this opening on, including the calls the page makes while
    // it loads.
    app.service.companies[0].people.get(6).rights = held
    app.service.calls.length = 0
    await become(app, 6, place)
  }
  await hold(rights, at)
  async function refusals() {
    // A call still under way has no answer to judge yet, so the list is read only once the app has
    // settled.
    await app.settled()
    return app.service.calls.filter(({ answer }) => answer !== 200)
  }
  return { ...app, hold, refusals }
}

test('a chooser offers a new customer or supplier to whoever may make one, and takes it', async () => {
  const app = await openWith(['客户关系', '进销存.销售单'], 'pages/psi/sales/create/create')
  await tap(app, /^客户/)
  await sheet(app).getByRole('searchbox').pressSequentially('岚舟') // which the new one's name lacks
  await expect.poll(() => sheet(app).getByText('宁波').count()).toBe(0)
  await sheet(app).getByRole('button', { name: '新建客户' }).click()
  await isAt(app, 'fs/customer/create/create')
  await fill(app, { 客户名称: '梅舫贸易', 联系电话: '13911112222' })
  await expect.poll(() => box(app, '客户编号').inputValue()).toMatch(/^KH/)
  await tap(app, '保存')
  await said(app, '提交成功')
  // The chooser still holds the search for 岚舟, which this name does not match, yet the new
  // customer must be there to tap.
  await sheet(app).getByText('梅舫贸易').click()
  await top(app)
    .getByRole('button', { name: /^客户.*梅舫贸易/ })
    .waitFor()
  expect(await app.refusals()).toEqual([])

  for (const [right, buttons] of [
    ['进销存.进货单', 0],
    ['进销存', 1],
  ] as const) {
    await app.hold([right], 'pages/psi/stock/create/create')
    await tap(app, /^供应商/)
    // A known supplier has to be on show first; otherwise a count of 0 might only mean that the
    // sheet was still empty.
    await sheet(app).getByText('浙江桦笺纸业').waitFor()
    expect(await sheet(app).getByRole('button', { name: '新建供应商' }).count()).toBe(buttons)
  }
})

test.each([
  ['记账.资金流水', 'fs/fundsflow/list/list', '类型：转出金额'],
  ['进销存.资金流水', 'psi/Fundsflow/list/list', '类型：销售单出货'],
  ['进销存.客户账单', 'psi/BillArrears/recDetail/detail?id=9', '收回欠款'],
  ['进销存.库存查询', 'psi/InventorySearch/detail/detail?goodid=1&type=全部', '业务名称：进货'],
  ['客户关系.客户', 'crm/customer/views/views?id=1', '新办公区家具及设备'],
  ['客户关系.客户', 'crm/customer/views/views?id=1', '年度办公用纸供货合同'],
  ['记账.统计报表', 'fs/briefreport/briefreport', '本月应收款'],
])('who holds only %s is told by the service what else is closed: %s, %s', async (right, page, row) => {
  const app = await openWith([right], `pages/${page}`)
  await top(app).getByText(row).first().click()
  await top(app).getByText('没有权限').waitFor()
  await top(app).getByRole('button', { name: '重试' }).waitFor()
  // Exactly one refusal: the first page loads without any, and the tap causes one that is not
  // repeated.
  expect(await app.refusals()).toHaveLength(1)
})

test('the total of all accounts leads to their balances only with the right to see these', async () => {
  const app = await openWith(['记账.统计报表'], 'pages/fs/briefreport/briefreport')
  const total = top(app).getByRole('button', { name: /^账户总额/ })
  // The label shows that the report has loaded, so the missing button is a matter of rights and
  // not of time.
  await top(app).getByText('账户总额').waitFor()
  expect(await total.count()).toBe(0)
  await app.hold(['记账.统计报表', '记账.结算账户.查看'], 'pages/fs/briefreport/briefreport')
  await total.click()
  await isAt(app, 'fs/account/list/list')
})

test("a contract's sales order takes no right to create others", async () => {
  const app = await openWith(['客户关系', '进销存.库存查询'], 'pages/crm/contract/views/views?id=1')
  await choose(app, '生成销售单')
  await pickIn(app, '请选择结算账户|^结算账户', '现金')
  await tap(app, '保存')
  await said(app, '保存成功')
  await top(app)
    .getByText(/^生成了销售单/)
    .waitFor()
  // The person holds no right to sales orders, yet making one from the contract must not meet a
  // single refusal.
  expect(await app.refusals()).toEqual([])
})
