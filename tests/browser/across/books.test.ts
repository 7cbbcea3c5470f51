import { expect, test } from 'vitest'
import { sum } from '../../../server/frame/records'
import type { App } from '../app'
import { openAt, saveTo } from '../crm/steps'
import { totalsOf } from '../money/steps'
import { agree, box, choose, figureIn, go, isAt, look, pickIn, row, stateIs, tap, top } from '../steps'

const client = '福州砚彩印刷有限公司'

/** What the screens of four modules say. */
async function figures(app: App) {
  const total = (address: string, label: string) =>
    look(app, address, async () => {
      await app.settled()
      return (await totalsOf(app))[label]!
    })
  const beside = (address: string, label: RegExp) =>
    look(app, address, () => figureIn(top(app).getByText(label).first().locator('..')))
  return {
    stock: await total('psi/InventorySearch/list/list', '库存数量'),
    receivable: await total('psi/receivable/list/list', '应收欠款'),
    flow: await total('psi/Fundsflow/list/list', '收入金额'),
    briefUnpaid: await beside('psi/index/index', /欠收款/),
    bookkeepingBalance: await look(app, 'fs/briefreport/briefreport', () =>
      figureIn(top(app).getByRole('button', { name: /^账户总额/ })),
    ),
    bookkeepingReceivable: await look(app, 'fs/briefreport/briefreport', () =>
      figureIn(top(app).getByRole('button', { name: /应收款/ })),
    ),
  }
}

test(
  'from a contract to the last payment, stock, debts, the funds flow and both briefs agree',
  { timeout: 600_000 },
  async () => {
    const app = await openAt('contract/views/views?id=6')
    const start = await figures(app)
    /** All that has changed since the start. */
    async function changed() {
      const since = Object.entries(await figures(app)).map(([key, now]) => [
        key,
        sum([now, -start[key as keyof typeof start]]),
      ])
      return Object.fromEntries(since.filter(([, by]) => by))
    }

    await choose(app, '生成销售单')
    await pickIn(app, '请选择结算账户|^结算账户', '现金')
    await box(app, '金额（元）').fill('5000')
    await pickIn(app, '催款人', '王磊')
    await saveTo(app, 'contract/views/views')
    expect(await changed()).toEqual({})

    await go(app, 'pages/psi/sales/list/list')
    await row(app, client).click()
    await tap(app, '审核')
    await agree(app, '确定审核该单据？')
    await stateIs(app, '已审核')
    // the two books share the accounts, but not the debts
    expect(await changed()).toEqual({
      stock: -60,
      receivable: 3280,
      briefUnpaid: 3280,
      flow: 5000,
      bookkeepingBalance: 5000,
    })

    await go(app, 'pages/psi/receivable/list/list')
    await row(app, client).click()
    await isAt(app, 'psi/receivable/details/details')
    await tap(app, '新建')
    await box(app, '收款金额').fill('3280')
    await pickIn(app, '结算账户', '现金')
    await expect.poll(() => box(app, '单据编号').inputValue()).toMatch(/^SK/)
    await tap(app, '确定')
    await agree(app, '是否继续审核？')
    await isAt(app, 'psi/receivable/details/details')
    expect(await changed()).toEqual({ stock: -60, flow: 8280, bookkeepingBalance: 8280 })

    await go(app, 'pages/crm/contract/list/list')
    await row(app, '复印纸季度供货合同').getByText('成功结束').waitFor()
  },
)
