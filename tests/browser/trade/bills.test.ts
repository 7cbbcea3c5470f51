import { expect, test } from 'vitest'
import { debtsOf, unpaid } from '../../../server/data/debts'
import { stockOf } from '../../../server/data/goods'
import { sum } from '../../../server/frame/records'
import { openApp, type App } from '../app'
import { swipeLeft } from '../finger'
import { agree, choose, go, input, isAt, sees, sentTo, sheet, stateIs, tap, top, wireTo } from '../steps'

const [paper, pen] = ['A4复印纸 70g', '中性笔 0.5mm 黑色']
const foot = (app: App) =>
  expect.poll(async () => (await top(app).locator('footer .sums').innerText()).replace(/\s/g, ''))

async function pickRow(app: App, field: string, name: string | RegExp) {
  await tap(app, new RegExp(`^${field}`))
  await sheet(app).getByText(name).first().click()
}
async function chooseGoods(app: App, counts: Record<string, number>) {
  await tap(app, '选择商品')
  for (const [name, count] of Object.entries(counts))
    await app.page.getByRole('group', { name }).getByRole('textbox').fill(String(count))
  await tap(app, '选好了')
}
/** Types into the boxes of a line's editor, one text after the other. */
async function editLine(app: App, name: string, ...typed: [label: string, text: string][]) {
  await top(app).getByRole('region', { name: '商品' }).getByText(name).click()
  for (const [label, text] of typed) await input(app, label).fill(text)
  await tap(app, '确定')
  await sheet(app).waitFor({ state: 'detached' })
}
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
  await brief.locator('strong').getByText(/\d/).waitFor()
  const [turnover, orders, toCollect, toPay] = (await brief.locator('strong, dd').allInnerTexts()).map(Number)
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
    await pickRow(app, '客户', /青岛海之星/)
    await chooseGoods(app, { [paper]: 6 })
    await editLine(app, paper, ['单价（元）', '110'])
    await pickRow(app, '费用类型', '优惠')
    await input(app, '优惠金额').fill('60')
    await input(app, '金额（元）').fill('200')
    await foot(app).toBe('合计:600实收:200（欠款:400）')
    await pickRow(app, '催款人', '王磊')
    await tap(app, '结算')
    await sees(app, /警告原因：你上次(与该客户)?交易价格118元，本次110元/)
    await tap(app, '忽略警告并保存')
    await agree(app, '是否继续审核？', '取消')
    await isAt(app, 'psi/psiNavIndex/psiNavIndex')
    expect(wireTo(app, 'Sales/create')).toMatchObject([
      { ignorewarning: false },
      {
        ignorewarning: true,
        amounttype: '优惠',
        otherexpenses: '60',
        noticestaffid: 3,
        noticedatetime: expect.stringMatching(/^2026-05-12 10:\d\d$/),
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
    await sheet(app).getByText('青岛海之星').first().click()
    await foot(app).toBe('合计:600实退:600（实收:200）')
    expect(wireTo(app, 'Sales/list').find((asked) => asked?.isRelation)).toEqual({
      key: '',
      offset: 0,
      PageSize: 15,
      isRelation: true,
      Relation: true,
    })
    expect(await input(app, '优惠费用').inputValue()).toBe('60')
    await editLine(app, paper, ['数量', '2'])
    await input(app, '未收退款').fill('999')
    await expect.poll(() => input(app, '未收退款').inputValue()).toBe('400')
    await input(app, '金额（元）').fill('20')
    await foot(app).toBe('合计:220实退:20（实收:200）')
    await tap(app, '结算')
    await agree(app, '是否继续审核？')
    await isAt(app, 'psi/salesReturn/create/select/select')
    await moved({ stock: 2, money: -20, receivable: -200, toCollect: -200, turnover: -220 })

    await go(app, 'pages/psi/stockReturn/create/select/select')
    await tap(app, '关联进货单退货')
    await sheet(app).getByText(/纸业/).first().click()
    await editLine(app, paper, ['数量', '12'])
    await foot(app).toBe('合计:920实退:920（实付:500）')
    expect(
      await top(app)
        .getByRole('button', { name: /^(供应商|仓库)/, disabled: false })
        .count(),
    ).toBe(0)
    await editLine(app, paper, ['数量', '1'])
    await input(app, '金额（元）').fill('0')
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
    await page.goBack()
    await isAt(app, 'psi/salesReturn/list/list')
    await page.goBack()
    await stateIs(app, '已审核')
  },
)

test('what was typed outlives retyping a line and choosing more goods; a single account follows the total', async () => {
  const app = await openApp({ at: 'pages/psi/sales/create/create' })
  await sees(app, '杭州总仓')
  await chooseGoods(app, { [paper]: 1 })
  await editLine(app, paper, ['单价（元）', '120'], ['摘要', '加急'])
  await pickRow(app, '费用类型', '优惠')
  await input(app, '优惠金额').fill('20')
  await input(app, '金额（元）').fill('30')
  await editLine(app, paper, ['数量', ''], ['数量', '1.5'], ['单价（元）', ''], ['单价（元）', '120'])
  await foot(app).toBe('合计:100实收:30（欠款:70）')
  await chooseGoods(app, { [pen]: 2 })
  await foot(app).toBe('合计:136实收:136（欠款:0）')

  await tap(app, '添加结算账户')
  await input(app, '金额（元）').fill('4')
  await editLine(app, pen, ['数量', '1'])
  await foot(app).toBe('合计:118实收:140（欠款:-22）')
  await top(app).getByRole('region', { name: '结算账户(2)' }).getByRole('button', { name: '删除' }).click()
  await foot(app).toBe('合计:118实收:118（欠款:0）')

  // without the paper the discount is more than the goods
  const row = top(app).getByText(paper)
  await row.scrollIntoViewIfNeeded()
  await swipeLeft(app.page, (await row.boundingBox())!.y + 10)
  await top(app).getByRole('button', { name: '删除' }).first().click()
  await foot(app).toBe('合计:18实收:18（欠款:0）')
  expect(await input(app, '优惠金额').inputValue()).toBe('0')
  await top(app).getByText(pen).click()
  await tap(app, '删除')
  await sees(app, '至少保留一个商品')
})

test.each([
  ['sales', 1, '保存'],
  ['stock', 2, '保存'],
  ['salesReturn', 1, '保存'],
  ['stockReturn', 1, '结算'],
])('saving an opened document changes nothing in it: %s', async (kind, id, button) => {
  const app = await openApp({ at: `pages/psi/${kind}/list/list` })
  await isAt(app, `psi/${kind}/list/list`)
  const read = async () => {
    const answer = app.page.waitForResponse(/GetSalesData|GetSalresReturn|Views/)
    await go(app, `pages/psi/${kind}/views/views?id=${id}`)
    return (await answer).json()
  }
  const stored = await read()
  await tap(app, '编辑')
  await isAt(app, `psi/${kind}/edit/edit`)
  const again = app.page.waitForResponse(
    (answer) => /GetSalesData|GetSalresReturn|Views/.test(answer.url()) && sentTo(app, '/Edit').length > 0,
  )
  await tap(app, button)
  await sees(app, '保存成功')
  expect(await (await again).json()).toEqual(stored)
})

test("a return's order is taken over whole or not at all; without it nothing is saved", async () => {
  const app = await openApp({ at: 'pages/psi/salesReturn/create/create?relationid=11&relationnumber=XS11' })
  const { service } = app
  await sees(app, '该单据全部退货，不能退货')
  await pickRow(app, '仓库', '杭州总仓')
  await tap(app, '结算')
  await sees(app, '请重新选择关联单号')

  const orders = sheet(app).locator('.row')
  await tap(app, /^关联单号/)
  await orders.first().click()
  await foot(app).toMatch(/^合计:[1-9]/)
  const taken = await top(app).locator('main').innerText()
  service.refuse('GetRelationSales', '服务繁忙')
  await tap(app, /^关联单号/)
  await orders.nth(1).click()
  await sees(app, '服务繁忙')
  expect(await top(app).locator('main').innerText()).toBe(taken)
  await tap(app, '结算')
  await sees(app, '是否继续审核？')
  expect(sentTo(app, 'SalesReturn/create')).toMatchObject([{ relationid: 3, relationnumber: 'XS20260510101' }])
})

test('a saved return takes another order unchecked, but none that is marked', async () => {
  const app = await openApp({ at: 'pages/psi/salesReturn/edit/edit?id=1' })
  await tap(app, /^关联单号/)
  const orders = sheet(app).locator('.row')
  await orders.filter({ hasText: '全部退货' }).click()
  await orders.filter({ hasText: '部分退货' }).first().click()
  await sees(app, 'XS20260505101')
  await tap(app, '保存')
  await sees(app, '保存成功')
  expect(wireTo(app, 'Sales/list')[0]).toEqual({
    key: '',
    offset: 0,
    PageSize: 15,
    isRelation: true,
    Relation: true,
    SetMark: true,
  })
  expect(sentTo(app, 'CheckBill')).toEqual([])
  expect(sentTo(app, 'GetRelationSales')).toEqual([{ id: '8' }])
})

test('a contract comes together with its goods, which stay as they are until it is taken back', async () => {
  const app = await openApp({ at: 'pages/psi/sales/create/create' })
  await sees(app, '杭州总仓')
  await chooseGoods(app, { [pen]: 1 })
  await pickRow(app, '客户', /杭州远航/)
  app.service.refuse('GetContractGoodsList', '服务繁忙')
  await pickRow(app, '合同', '年度办公用纸供货合同')
  await sees(app, '服务繁忙')
  await sees(app, /^选择合同$/)
  await foot(app).toMatch(/^合计:18实收/)

  await pickRow(app, '合同', '年度办公用纸供货合同')
  await sees(app, /^共120件商品/)
  expect(wireTo(app, 'GetContractGoodsList').at(-1)).toEqual({ ContractId: '1', WarehouseId: '1' })
  expect(await top(app).getByRole('button', { name: '选择商品' }).count()).toBe(0)
  await top(app).getByText(paper).click()
  expect(await input(app, '数量').isDisabled()).toBe(true)
  expect(await sheet(app).getByRole('button').count()).toBe(0)
  await app.page.goBack()

  await tap(app, '清空客户')
  await editLine(app, paper, ['数量', '1'])
  await sees(app, /^共41件商品/)
})

test('of a quantity typed key by key the whole part counts, up to what may be returned', async () => {
  const app = await openApp({ at: 'pages/psi/salesReturn/create/create?relationid=16' })
  await top(app).getByRole('region', { name: '商品' }).locator('.goods').click()
  for (const [keys, count] of [
    ['2.5', '2'],
    ['3。5', '3'],
    ['-3', '0'],
    ['12.5', '10'],
  ]) {
    await input(app, '数量').selectText()
    await app.page.keyboard.type(keys)
    await sees(app, new RegExp(`^共${count}件商品`))
    await input(app, '摘要').click()
    await expect.poll(() => input(app, '数量').inputValue()).toBe(count)
  }
})

test('a double tap on the chooser’s button saves nothing, although the form’s own lies beneath it', async () => {
  const app = await openApp({ at: 'pages/psi/sales/create/create' })
  await sees(app, '杭州总仓')
  await tap(app, '选择商品')
  await app.page.getByRole('group', { name: paper }).getByRole('textbox').fill('1')
  await sheet(app).getByRole('button', { name: '选好了' }).dblclick({ delay: 50 })
  await editLine(app, paper, ['数量', '2'])
  await tap(app, '结算')
  await sees(app, '是否继续审核？')
  expect(sentTo(app, 'Sales/create')).toMatchObject([{ goodsquantity0: 2 }])
})

test.each([
  { as: '13800000003', kind: 'sales', partner: '客户', needs: '联系电话' },
  { as: '13800000007', kind: 'stock', partner: '供应商', needs: '联系人' },
])('who has no right in bookkeeping adds a $partner from the order', async ({ as, kind, partner, needs }) => {
  const app = await openApp({ as, at: `pages/psi/${kind}/create/create` })
  await sees(app, '杭州总仓')
  await tap(app, new RegExp(`^${partner}`))
  await tap(app, `新建${partner}`)
  await input(app, `${partner}名称`).fill('街角文具店')
  await input(app, needs).fill('13911112222')
  await tap(app, '保存')
  await sheet(app).getByRole('searchbox').fill('街角')
  await sheet(app).getByText('街角文具店').click()
  await top(app)
    .getByRole('button', { name: /街角文具店/ })
    .waitFor()
})

test('a typed fee stays when a line of a free purchase return is deleted', async () => {
  const app = await openApp({ at: 'pages/psi/stockReturn/create/create' })
  await sees(app, '杭州总仓')
  await chooseGoods(app, { [paper]: 1, [pen]: 2 })
  await input(app, '其他费用').fill('-20')
  await top(app).getByRole('region', { name: '商品' }).getByText(pen).click()
  await tap(app, '删除')
  await foot(app).toBe('合计:72实退:72')
})

test('warnings are never taken for success, not even an empty list or ignored ones', async () => {
  const app = await openApp({ at: 'pages/psi/sales/views/views?id=1' })
  const short = { waringtype: false, goodsname: paper, quantity: 5, unitname: '箱', usablequantity: 1.7 }
  const answers = [[], [short]]
  await app.page.route(/WarningExamine/, (route) =>
    answers.length ? route.fulfill({ json: { warningdata: answers.shift() } }) : route.continue(),
  )
  await tap(app, '审核')
  await agree(app, '确定审核该单据？')
  await tap(app, '忽略警告并审核')
  await sees(app, '可用量检查[1项]存在警告问题')
  await sees(app, /^不足量：3.3$/)
  expect(await app.page.getByText('审核成功').count()).toBe(0)
  await tap(app, '忽略警告并审核')
  await stateIs(app, '已审核')
  expect(wireTo(app, 'WarningExamine')).toEqual([{ Id: '1', IgnoreWarning: 'true' }])
})

test('a list asks for this month until it is narrowed; its totals follow', async () => {
  const app = await openApp({ at: 'pages/psi/salesReturn/list/list' })
  const month = { ServiceDate1: '2026-05-01', ServiceDate2: '2026-05-31' }
  await tap(app, '筛选')
  await tap(app, '确定')
  await expect
    .poll(() => wireTo(app, 'SalesReturn/list'))
    .toEqual([
      { offset: 0, PageSize: 15, ...month },
      { offset: 0, PageSize: 15, ...month, key: '', RetrunAllField: true, isok: true },
    ])

  await go(app, 'pages/psi/stock/list/list')
  await tap(app, '筛选')
  await input(app, '关键字').fill('JH20260512')
  await sheet(app).getByText('全部', { exact: true }).nth(1).click()
  await tap(app, '确定')
  await expect.poll(() => top(app).locator('.row').count()).toBe(1)
  expect(wireTo(app, 'Stock/list').at(-1)).toEqual({ offset: 0, PageSize: 10, key: '', Key: 'JH20260512', isok: true })
  expect(await top(app).locator('dd').allInnerTexts()).toEqual(['1125', '90', '1125'])
})

test('the brief names the period of its figures, and offers what the user may write', async () => {
  const app = await openApp({ at: 'pages/psi/index/index' })
  await top(app).locator('.brief strong').getByText(/\d/).waitFor()
  await tap(app, '筛选')
  await sheet(app).getByText('上月').click()
  await tap(app, '取消')
  await sees(app, '本月营业额（元）')
  await tap(app, '筛选')
  await pickRow(app, '选择部门', '总经办')
  await tap(app, '确定')
  await sees(app, '上月营业额（元）')
  expect(wireTo(app, 'GetInAndOutData').at(-1)).toEqual({ term: '上月', DepartmentId: '1' })

  const seller = await openApp({ as: '13800000003', at: 'pages/psi/index/index' })
  await tap(seller, '开单')
  expect(await sheet(seller).getByRole('button').allInnerTexts()).toEqual(['销售单'])
})
