import { expect, test } from 'vitest'
import { sum } from '../../../server/frame/records'
import type { App } from '../app'
import { addGoods, openAt, saveTo, section } from '../crm/steps'
import { totalsOf } from '../money/steps'
import { agree, box, choose, figureIn, fill, go, isAt, look, pickIn, row, sheet, stateIs, tap, top } from '../steps'

const client = '棹歌律师事务所'
const paper = 'A4复印纸 70g'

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
  'from a lead to the last payment, stock, debts, the funds flow and both briefs agree',
  { timeout: 600_000 },
  async () => {
    const app = await openAt('crmNavIndex/crmNavIndex')
    const { page } = app
    const start = await figures(app)
    /** All that has changed since the start. */
    async function changed() {
      const since = Object.entries(await figures(app)).map(([key, now]) => [
        key,
        sum([now, -start[key as keyof typeof start]]),
      ])
      return Object.fromEntries(since.filter(([, by]) => by))
    }

    await tap(app, '新建线索')
    await fill(app, { 线索名称: client, 联系人: '方律师', 手机: '13600001111' })
    await pickIn(app, '线索来源', '展会')
    await pickIn(app, '跟进状态', '未处理')
    await saveTo(app, 'crmNavIndex/crmNavIndex')
    await tap(app, '线索')
    await row(app, client).click()
    await choose(app, '转为客户')
    for (const name of ['转为联系人', '转为商机']) await page.getByRole('switch', { name }).check()
    await expect.poll(() => box(app, '客户编号').inputValue()).toMatch(/^KH/)
    await fill(app, { 商机名称: '律所全年用纸', 预计销售金额: '2360' })
    await saveTo(app, 'clue/views/views')

    await go(app, 'pages/crm/opportunity/list/list')
    await row(app, '律所全年用纸').click()
    await choose(app, '生成合同')
    await fill(app, { 合同编号: 'HT-9' })
    await addGoods(app, paper)
    await section(app, '关联商品').getByText(paper).click()
    await fill(app, { 数量: '20' })
    await sheet(app).getByRole('button', { name: '保存' }).click()
    await sheet(app).waitFor({ state: 'detached' })
    await saveTo(app, 'opportunity/views/views')

    await go(app, 'pages/crm/contract/list/list')
    await row(app, '律所全年用纸').click()
    await isAt(app, 'crm/contract/views/views')
    await choose(app, '生成销售单')
    await pickIn(app, '请选择结算账户|^结算账户', '现金')
    await box(app, '金额（元）').fill('1000')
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
      stock: -20,
      receivable: 1360,
      briefUnpaid: 1360,
      flow: 1000,
      bookkeepingBalance: 1000,
    })

    await go(app, 'pages/psi/receivable/list/list')
    await row(app, client).click()
    await isAt(app, 'psi/receivable/details/details')
    await tap(app, '新建')
    await box(app, '收款金额').fill('1360')
    await pickIn(app, '结算账户', '现金')
    await expect.poll(() => box(app, '单据编号').inputValue()).toMatch(/^SK/)
    await tap(app, '确定')
    await agree(app, '是否继续审核？')
    await isAt(app, 'psi/receivable/details/details')
    expect(await changed()).toEqual({ stock: -20, flow: 2360, bookkeepingBalance: 2360 })

    await go(app, 'pages/crm/contract/list/list')
    await row(app, '律所全年用纸').getByText('成功结束').waitFor()
  },
)
