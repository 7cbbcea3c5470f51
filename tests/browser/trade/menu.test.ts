/*
 * Checks what the menu offers for given rights and modules, and that each switch of the settings
 * is saved by itself. The first test rewrites a person's record in the running service and
 * replaces the reply to api/reload, so the menu depends on both. The second compares every saved
 * state with the one before it, then places an order to see the effect.
 */
import { expect, test } from 'vitest'
import { become, openApp } from '../app'
import { go, oneLine, said, tap, top, wireTo } from '../steps'

const menu = 'pages/psi/psiNavIndex/psiNavIndex'

const everything = [
  '收支 日常收入 日常支出 收支科目管理',
  '资金往来 账户转账 客户应收欠款 供应商应付欠款 资金流水 客户账单 供应商账单',
  '销售 销售单 新建销售单 销售退货 新建销售退货',
  '进货 进货单 新建进货单 进货退货 新建进货退货',
  '库存 库存调拨 库存盘点 库存查询 商品查询 库存预警',
  '设置 结算账户 仓库信息 商品信息 商品分类 供应商管理 参数设置',
].join(' ')

// A right to create without one to view offers nothing, so 销售单.新建 leaves no trace. 销售退货.查看 shows
// the list alone, while a bare 进货单 also brings its 新建 entry. 客户 adds customer entries in the
// second row, where the customer module is off, but not in the first.
test.each([
  {
    rights: '销售单.新建 销售退货.查看 进货单 客户 设置.参数设置',
    crm: true,
    offered: '销售 销售退货 进货 进货单 新建进货单 设置 参数设置',
  },
  { rights: '客户', crm: false, offered: '设置 客户列表 新建客户列表' },
  { rights: '客户', crm: false, isadmin: true, offered: everything },
])(
  'the menu for $rights (customer module: $crm, administrator: $isadmin)',
  async ({ rights, crm, isadmin, offered }) => {
    const app = await openApp()
    const clerk = app.service.companies[0].people.get(8)
    Object.assign(clerk, { isadmin, rights: rights.split(' ').map((right) => `进销存.${right}`) })
    const session = app.service.signIn(clerk.mobile)
    // This reply has no fs in its module, so the wait below ends once the stored data comes from
    // it, before the menu is opened.
    await app.page.route(/api\/reload/, (route) => route.fulfill({ json: { ...session, module: { psi: true, crm } } }))
    await become(app, clerk.mobile)
    await app.page.waitForFunction(() => !JSON.parse(localStorage.StaffData).module.fs)

    await go(app, menu)
    const entries = top(app).locator('main :is(h2, button)')
    const names = () =>
      entries.evaluateAll((all) => all.map((one) => one.getAttribute('aria-label') ?? one.textContent!))
    await expect.poll(async () => oneLine(await names()).join(' ')).toBe(offered)
  },
)

test('each switch of the settings moves a key of its own; with the review off, an order is reviewed as it is saved', async () => {
  const app = await openApp({ at: menu })
  const [company] = app.service.companies
  const stored = company.call<Record<string, unknown>>(company.people.get(1), 'GET psi/BillSetting')
  await tap(app, '参数设置')
  await top(app).getByRole('switch').first().waitFor()
  const switches = await top(app).getByRole('switch').all()
  for (const one of switches) await one.click()
  await said(app, '设置成功')
  await expect.poll(() => wireTo(app, 'psi/BillSetting/Save')).toHaveLength(switches.length)

  // With the stored state in front, records[i] is the state just before save i. A save that moved
  // two keys would join them with a comma and fail the comparison.
  const records = [stored, ...wireTo(app, 'psi/BillSetting/Save')] as (typeof stored)[]
  const moved = records
    .slice(1)
    .map((now, i) => Object.keys({ ...stored, ...now }).filter((key) => now[key] !== records[i][key]))
  expect(moved.join(' ')).toBe(
    'incomestatus expenditurestatus incomeandexpensesset transferaccountsstatus receivable payable capitalexchangeset ' +
      'sales salesreturn salesset stock stockreturn stockset inventoryallocation',
  )

  await go(app, 'pages/psi/sales/list/list')
  await tap(app, '新建')
  await top(app).getByText('杭州总仓', { exact: true }).waitFor()
  await tap(app, '选择商品')
  await app.page.getByRole('group', { name: 'A4复印纸 70g' }).getByRole('textbox').fill('1')
  await tap(app, '选好了')
  await tap(app, '结算')
  await expect.poll(async () => oneLine(await top(app).locator('.row').allInnerTexts())[0]).toMatch(/^-- 118 已审核/)
})
