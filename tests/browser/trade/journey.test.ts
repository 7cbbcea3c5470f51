/*
 * Plays one trade through the browser and compares what the service holds with what the brief
 * shows. A purchase, a sale and both kinds of return build on the stock, debts and documents left
 * by the ones before, so the steps can't be reordered or run alone. books takes a snapshot of both
 * sides; moved subtracts the previous snapshot from a fresh one, checks the difference and keeps
 * the fresh one as the next base. Paper is bought at 92 and sold at 110, and the totals in the
 * footers follow from that.
 */
import { expect, test } from 'vitest'
import { debtsOf, unpaid } from '../../../server/data/debts'
import { stockOf } from '../../../server/data/goods'
import { sum } from '../../../server/frame/records'
import { openApp, type App } from '../app'
import { agree, choose, go, input, isAt, sees, sheet, stateIs, tap, top, wireTo } from '../steps'
import { chooseGoods, editLine, foot, paper, pickRow } from './steps'

/** Opens the latest document of a kind from its list. */
async function openLatest(app: App, kind: string) {
  await go(app, `pages/psi/${kind}/list/list`)
  await top(app).locator('.row').first().click()
  await isAt(app, `psi/${kind}/views/views`)
}

/** The stock of paper, the money in all accounts, and what is owed: as the service has them, and as the brief shows them. */
async function books(app: App) {
  const [company] = app.service.companies
  await go(app, 'pages/psi/index/index')
  const brief = top(app).locator('.brief')
  // The figures can arrive after the page does; without waiting for a digit, the texts could be
  // read too early. They are then told apart only by their order on the page.
  await brief.locator('strong').getByText(/\d/).waitFor()
  const [turnover, orders, toCollect, toPay] = (await brief.locator('strong, dd').allInnerTexts()).map(Number)
  // Going back and waiting until the brief is gone puts the caller on the page it came from, so a
  // look at the books doesn't disturb the journey's history.
  await app.page.goBack()
  await app.page.locator('[data-page="pages/psi/index/index"]').waitFor({ state: 'detached' })
  return {
    stock: stockOf(company, 1, 1),
    money: sum(company.facts('money').map(({ amount }) => amount)),
    receivable: unpaid(debtsOf(company, 'psi', 'customer')),
    payable: unpaid(debtsOf(company, 'psi', 'supplier')),
    ...{ turnover, orders, toCollect, toPay },
  }
}

test(
  'goods are bought, sold and returned; stock, accounts, debts and the brief agree at every step',
  { timeout: 240_000 },
  async () => {
    const app = await openApp({ at: 'pages/psi/psiNavIndex/psiNavIndex' })
    const { page } = app
    await sees(app, 'PSI·进销存')
    let before = await books(app)
    /** What has changed since the last look, and nothing else. */
    async function moved(change: Partial<typeof before>) {
      const now = await books(app)
      // Differences of zero are dropped, so a figure left out of change is claimed to have stayed
      // the same, and moved({}) claims that of all eight.
      const since = Object.entries(now).map(([key, value]) => [key, sum([value, -before[key as keyof typeof now]])])
      expect(Object.fromEntries(since.filter(([, by]) => by))).toEqual(change)
      before = now
    }

    await tap(app, '新建进货单')
    await sees(app, '杭州总仓')
    await chooseGoods(app, { [paper]: 10 })
    await input(app, '金额（元）').fill('500')
    await foot(app).toBe('合计:920实付:500（欠款:420）')
    await tap(app, '结算')
    await sees(app, '请选择供应商')
    await pickRow(app, '供应商', /纸业/)
    await tap(app, '结算')
    await agree(app, '是否继续审核？')
    await isAt(app, 'psi/psiNavIndex/psiNavIndex')
    await moved({ stock: 10, money: -500, payable: 420, toPay: 420 })

    await tap(app, '新建销售单')
    await sees(app, '杭州总仓')
    await pickRow(app, '客户', /青岛帆之桥/)
    await chooseGoods(app, { [paper]: 6 })
    await editLine(app, paper, ['单价（元）', '110'])
    await pickRow(app, '费用类型', '优惠')
    await input(app, '优惠金额').fill('60')
    await input(app, '金额（元）').fill('200')
    // 6 x 110 = 660, less the discount of 60, is 600; with 200 received, 400 stays owed.
    await foot(app).toBe('合计:600实收:200（欠款:400）')
    await tap(app, /^催款时间/)
    await sheet(app).getByRole('tab', { name: '时间' }).click()
    await sheet(app).getByRole('option', { name: '18时' }).click()
    await tap(app, '确定')
    await pickRow(app, '催款人', '王磊')
    await tap(app, '结算')
    await sees(app, /警告原因：你上次(与该客户)?交易价格118元，本次110元/)
    await tap(app, '忽略警告并保存')
    // Declining the review leaves the order saved but unreviewed, and such an order moves nothing
    // yet, not even turnover or the count of orders.
    await agree(app, '是否继续审核？', '取消')
    await isAt(app, 'psi/psiNavIndex/psiNavIndex')
    // toMatchObject also compares the length of an array, so exactly two requests went out: the
    // one that met the price warning and the one that overrode it. Only the hour was picked, so
    // the minutes are left open.
    expect(wireTo(app, 'Sales/create')).toMatchObject([
      { ignorewarning: false },
      {
        ignorewarning: true,
        amounttype: '优惠',
        otherexpenses: '60',
        noticestaffid: 3,
        noticedatetime: expect.stringMatching(/^2026-05-12 18:\d\d$/),
      },
    ])
    await moved({})

    await openLatest(app, 'sales')
    await tap(app, '驳回')
    await page.getByPlaceholder('请输入驳回原因').fill('请写明送货地址 & 电话')
    await tap(app, '发送')
    await stateIs(app, '已驳回')
    await sees(app, '请写明送货地址 & 电话')
    await tap(app, '编辑')
    await input(app, '备注').fill('送到三楼前台')
    await foot(app).toBe('合计:600实收:200（欠款:400）')
    // Saving the edited order raises the price warning again and turns rejected back into
    // unreviewed; the review then warns once more.
    await tap(app, '保存')
    await tap(app, '忽略警告并保存')
    await stateIs(app, '未审核')
    await tap(app, '审核')
    await agree(app, '确定审核该单据？')
    await tap(app, '忽略警告并审核')
    await stateIs(app, '已审核')
    await moved({ stock: -6, money: 200, receivable: 400, toCollect: 400, turnover: 600, orders: 1 })

    await go(app, 'pages/psi/salesReturn/create/select/select')
    await tap(app, '关联销售单退货')
    await sheet(app).getByText('青岛帆之桥').first().click()
    await foot(app).toBe('合计:600实退:200（实收:200）')
    expect(wireTo(app, 'Sales/list').find((asked) => asked?.isRelation)).toEqual({
      key: '',
      offset: 0,
      PageSize: 15,
      isRelation: true,
      Relation: true,
    })
    expect(await input(app, '优惠费用').inputValue()).toBe('60')
    await editLine(app, paper, ['数量', '2'])
    // Two at 110 make 220, with no discount taken off. The 400 still owed covers that, so the
    // refund starts at 0.
    await foot(app).toBe('合计:220实退:0（实收:200）')
    // The part set against the debt can't exceed the return, so 999 becomes 220. With 200 there,
    // 20 is left to refund.
    await input(app, '未收退款').fill('999')
    await expect.poll(() => input(app, '未收退款').inputValue()).toBe('220')
    await input(app, '未收退款').fill('200')
    await foot(app).toBe('合计:220实退:20（实收:200）')
    await input(app, '金额（元）').fill('600')
    await tap(app, '结算')
    await agree(app, '实退金额大于应退金额，是否继续？', '取消')
    await input(app, '金额（元）').fill('20')
    await foot(app).toBe('合计:220实退:20（实收:200）')
    await tap(app, '结算')
    await agree(app, '是否继续审核？')
    await isAt(app, 'psi/salesReturn/create/select/select')
    // orders isn't named here: a return lowers the turnover but not the count of orders.
    await moved({ stock: 2, money: -20, receivable: -200, toCollect: -200, turnover: -220 })

    await go(app, 'pages/psi/stockReturn/create/select/select')
    await tap(app, '关联进货单退货')
    await sheet(app).getByText(/纸业/).first().click()
    // Only 10 were bought, so 12 is cut to 10 and the total is 920, not 1104.
    await editLine(app, paper, ['数量', '12'])
    await foot(app).toBe('合计:920实退:500（实付:500）')
    expect(
      await top(app)
        .getByRole('button', { name: /^(供应商|仓库)/, disabled: false })
        .count(),
    ).toBe(0)
    await editLine(app, paper, ['数量', '1'])
    // One at 92 is less than the 420 still owed, so the debt shrinks and no money comes back.
    await foot(app).toBe('合计:92实退:0（实付:500）')
    await tap(app, '结算')
    await agree(app, '是否继续审核？')
    await isAt(app, 'psi/stockReturn/create/select/select')
    await moved({ stock: -1, payable: -92, toPay: -92 })

    await openLatest(app, 'sales')
    await stateIs(app, '部分退货')
    expect(
      await top(app)
        .getByRole('button', { name: /更多|审核|编辑/ })
        .count(),
    ).toBe(0)
    await openLatest(app, 'salesReturn')
    await choose(app, '作废')
    await agree(app, '是否作废该单据？')
    await stateIs(app, '已作废')
    await moved({ stock: -2, money: 20, receivable: 200, toCollect: 200, turnover: 220 })
    // Two steps back pass the list of returns and end at the sales order opened before. Its state
    // must have been read anew, as partly returned has become reviewed.
    await page.goBack()
    await isAt(app, 'psi/salesReturn/list/list')
    await page.goBack()
    await stateIs(app, '已审核')
  },
)
