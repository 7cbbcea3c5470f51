import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { owedOn } from '../../../server/data/debts'
import { sum } from '../../../server/frame/records'
import { openApp, type App } from '../app'
import { swipeLeft } from '../finger'
import {
  agree,
  asOwner,
  back,
  go,
  hurryTo,
  input,
  isAt,
  liftCover,
  middleOf,
  refused,
  sees,
  sentTo,
  sheet,
  stateIs,
  tap,
  top,
  touchAt,
  wireTo,
} from '../steps'
import { chooseGoods, editLine, foot, paper, pen, pickRow } from './steps'

test('what was typed outlives retyping a line and choosing more goods, and so does a payment, also an emptied one', async () => {
  const app = await openApp({ at: 'pages/psi/sales/create/create' })
  await sees(app, '杭州总仓')
  await input(app, '金额（元）').fill('30')
  await refused(app, '请选择商品', '结算')
  await input(app, '金额（元）').fill('0')
  await chooseGoods(app, { [paper]: 1 })
  await foot(app).toBe('合计:118实收:0（欠款:118）')
  await editLine(app, paper, ['单价（元）', '120'], ['摘要', '加急'])
  await pickRow(app, '费用类型', '优惠')
  await input(app, '优惠金额').fill('20')
  await input(app, '金额（元）').fill('30')
  await editLine(app, paper, ['数量', ''], ['数量', '1.5'], ['单价（元）', ''], ['单价（元）', '120'])
  await foot(app).toBe('合计:100实收:30（欠款:70）')
  await chooseGoods(app, { [pen]: 2 })
  await foot(app).toBe('合计:136实收:30（欠款:106）')

  await tap(app, '添加结算账户')
  await input(app, '金额（元）').fill('4')
  await editLine(app, pen, ['数量', '1'])
  await foot(app).toBe('合计:118实收:34（欠款:84）')
  await top(app).getByRole('region', { name: '结算账户(2)' }).getByRole('button', { name: '删除' }).click()
  await foot(app).toBe('合计:118实收:30（欠款:88）')
  await input(app, '金额（元）').fill('')

  // without the paper the discount is more than the goods
  const row = top(app).getByText(paper)
  await row.scrollIntoViewIfNeeded()
  await swipeLeft(app.page, (await row.boundingBox())!.y + 10)
  await top(app).getByRole('button', { name: '删除' }).first().click()
  await foot(app).toBe('合计:18实收:0（欠款:18）')
  expect(await input(app, '优惠金额').inputValue()).toBe('0')
  await tap(app, '结算')
  await sees(app, '结算账户金额不能为空')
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
  const late = service.hold('GetRelationSales')
  await tap(app, /^关联单号/)
  await orders.nth(1).click()
  await liftCover(app)
  late()
  await app.settled()
  expect(await top(app).locator('main').innerText()).toBe(taken)
  await tap(app, '结算')
  await sees(app, '是否继续审核？')
  expect(sentTo(app, 'SalesReturn/create')).toMatchObject([{ relationid: 3, relationnumber: 'XS20260510101' }])
})

test('a saved return takes another order unchecked, but none that is marked, and opens also without its order', async () => {
  const app = await openApp({ at: 'pages/psi/salesReturn/views/views?id=1' })
  await tap(app, '编辑')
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
  // its own order, then the other one; both again before it is saved
  expect(sentTo(app, 'GetRelationSales').map(({ id }) => id)).toEqual(['3', '8', '3', '8'])

  await isAt(app, 'psi/salesReturn/views/views')
  app.service.refuse('GetRelationSales', '该单据全部退货，不能退货')
  await tap(app, '编辑')
  await sees(app, 'XS20260505101')
  await foot(app).toMatch(/^合计：[1-9]/)
})

test.each([
  {
    order: 'Sales',
    returns: 'salesReturn',
    partner: 'customer',
    debts: 'Receivable',
    pay: 'CreateDetails',
    save: '保存',
  },
  { order: 'Stock', returns: 'stockReturn', partner: 'supplier', debts: 'Payable', pay: 'DetailCreate', save: '结算' },
] as const)('what was never paid isn’t paid back, in however many goes: $returns', async (side) => {
  const app = await openApp({ at: `pages/psi/${side.returns}/list/list` })
  const [company] = app.service.companies
  const money = () => sum(company.facts('money').map(({ amount }) => amount))
  const before = money()
  function order(number: string, goods: [quantity: number, price: number][], paid: number[], discount = 0) {
    const detail = goods.map(([goodsquantity, goodsprice], i) => ({ goodsid: [1, 3][i], goodsquantity, goodsprice }))
    const { id } = asOwner<{ id: number }>(app, `POST psi/${side.order}/create`, {
      ...{ number, servicedate: '2026-05-12', brokerageid: 1, warehouseid: 1, [`${side.partner}id`]: 1 },
      ...{ amounttype: '优惠', otherexpenses: side.order === 'Sales' ? discount : -discount },
      ...{ ignorewarning: true, detail },
      accounts: paid.map((amount, i) => ({ accountid: i + 1, amount })),
    })
    asOwner(app, `POST psi/${side.order}/Examine`, { ids: id })
    return id
  }
  /** A part of what the order still owes. */
  function payLater(id: number, Number: string, PayAmount: number, DiscountAmount = 0) {
    const rest = { [`${side.debts}Id`]: id, Number, AccountId: 1, PayAmount, DiscountAmount, BelongerId: 1 }
    const payment = asOwner(app, `POST psi/${side.debts}/${side.pay}`, rest)
    asOwner(app, `GET psi/${side.debts}/Examine`, payment)
    return payment
  }
  const id = order('D-1', [[4, 60]], [80])
  const paysBack = (total: number, paid: number) => foot(app).toMatch(new RegExp(`^合计.${total}实退.${paid}（`))
  const start = (relationid = id) => go(app, `pages/psi/${side.returns}/create/create?relationid=${relationid}`)
  async function settle(review: '确定' | '取消') {
    await tap(app, '结算')
    await agree(app, '是否继续审核？', review)
    await isAt(app, `psi/${side.returns}/list/list`)
  }
  async function correct() {
    await top(app).locator('.row').first().getByText('未审核').click()
    await tap(app, '编辑')
  }

  await start()
  await paysBack(240, 80)
  await editLine(app, paper, ['数量', '2'])
  await paysBack(120, 0)
  await settle('确定')
  await start()
  await paysBack(120, 80)
  await editLine(app, paper, ['数量', '1'])
  await paysBack(60, 20)
  await settle('取消')

  // a correction goes by the order, too, as it stands now
  await correct()
  await paysBack(60, 20)
  await editLine(app, paper, ['数量', '2'])
  await paysBack(120, 80)
  await editLine(app, paper, ['数量', '1'])
  payLater(id, 'K-1', 40)
  await tap(app, side.save)
  await sees(app, /^退货单或.+已有变动/)
  await tap(app, '取消')
  await back(app)
  await tap(app, '编辑')
  await paysBack(60, 60)
  await tap(app, side.save)
  await isAt(app, `psi/${side.returns}/views/views`)
  await app.settled()
  await tap(app, '审核')
  await agree(app, '确定审核该单据？')
  await stateIs(app, '已审核')
  await back(app)

  await start()
  await paysBack(60, 60)
  await settle('确定')
  expect([money(), owedOn(company, 'psi', side.partner, id)]).toEqual([before, 0])

  // a discount that was given later isn't paid out; what came in later is, too
  const discounted = order('D-2', [[2, 53]], [60, 30])
  payLater(discounted, 'K-2', 10, 6)
  await start(discounted)
  await paysBack(106, 90)
  await tap(app, '结算')
  await agree(app, '实退金额小于应退金额，差额不抵扣欠款，是否继续？', '取消')
  await tap(app, '删除')
  await paysBack(106, 100)
  await settle('确定')
  expect([money(), owedOn(company, 'psi', side.partner, discounted)]).toEqual([before, 0])

  // an order's own discount is taken off once what is left is worth less
  const reduced = order('D-4', [[10, 10]], [70], 30)
  for (const [quantity, total, paid] of [
    [4, 40, 40],
    [4, 40, 30],
    [2, -10, 0],
  ]) {
    await start(reduced)
    await editLine(app, paper, ['数量', String(quantity)])
    await paysBack(total, paid)
    await settle('确定')
  }
  expect([money(), owedOn(company, 'psi', side.partner, reduced)]).toEqual([before, 0])

  // as many goods may be worth more, and a part of them more than came in
  const mixed = order(
    'D-3',
    [
      [3, 118],
      [3, 18],
    ],
    [0],
  )
  const take = async (papers: string, pens: string) => {
    await editLine(app, paper, ['数量', papers])
    await editLine(app, pen, ['数量', pens])
  }
  await start(mixed)
  await take('1', '2')
  await paysBack(154, 0)
  await settle('取消')
  await correct()
  await take('2', '1')
  await paysBack(254, 0)
  const { id: ids } = payLater(mixed, 'K-3', 20, 300)
  await back(app)
  await tap(app, '编辑')
  await paysBack(154, 20)
  await tap(app, side.save)
  await tap(app, '编辑')
  await take('0', '2')
  await paysBack(36, 0)
  asOwner(app, `POST psi/${side.debts}/ToVoid`, { ids })
  await back(app)
  await tap(app, '编辑')
  await paysBack(154, 20)
  await tap(app, side.save)
  await agree(app, '实退金额大于应退金额，是否继续？', '取消')
})

test('a contract comes together with its goods, which stay as they are until it is taken back', async () => {
  const app = await openApp({ at: 'pages/psi/sales/create/create' })
  await sees(app, '杭州总仓')
  await chooseGoods(app, { [pen]: 1 })
  await pickRow(app, '客户', /杭州岚舟/)
  app.service.refuse('GetContractGoodsList', '服务繁忙')
  await pickRow(app, '合同', '年度办公用纸供货合同')
  await sees(app, '服务繁忙')
  await sees(app, /^选择合同$/)
  const late = app.service.hold('GetContractGoodsList')
  await pickRow(app, '合同', '年度办公用纸供货合同')
  await liftCover(app)
  late()
  await app.settled()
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
  const app = await openApp({ at: 'pages/psi/salesReturn/create/create?relationid=7' })
  await top(app).getByRole('region', { name: '商品' }).locator('.goods').click()
  for (const [keys, count] of [
    ['2.5', '2'],
    ['3。5', '3'],
    ['-3', '0'],
    ['12.5', '4'],
  ]) {
    await input(app, '数量').selectText()
    await app.page.keyboard.type(keys)
    await sees(app, new RegExp(`^共${count}件商品`))
    await input(app, '摘要').click()
    await expect.poll(() => input(app, '数量').inputValue()).toBe(count)
  }
})

test.each<[string, (chosen: Locator, app: App) => Promise<void>]>([
  ['a double tap', (chosen) => chosen.dblclick({ delay: 50 })],
  [
    'a tap each half second',
    async (chosen, app) => {
      const place = await middleOf(chosen)
      for (const time of [0, 550, 1100]) await touchAt(app, place, time)
    },
  ],
])('%s on the chooser’s button saves nothing, although the form’s own lies beneath it', async (_, tapTwice) => {
  const app = await openApp({ at: 'pages/psi/sales/create/create' })
  await sees(app, '杭州总仓')
  await tap(app, '选择商品')
  await app.page.getByRole('group', { name: paper }).getByRole('textbox').fill('1')
  await tapTwice(sheet(app).getByRole('button', { name: '选好了' }), app)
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
  await app.settled()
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

test('a fee that is typed before its types arrive does not become a discount', async () => {
  const app = await openApp()
  let answer = () => {}
  const held = new Promise<void>((resolve) => (answer = resolve))
  await app.page.route(/PSI\.AmountType/, async (route) => {
    await held
    await route.fulfill({ json: ['优惠', '其他'].map((name, id) => ({ id, name })) })
  })
  await hurryTo(app, 'pages/psi/sales/create/create')
  await input(app, '其他金额').fill('20')
  answer()
  await app.settled()
  await foot(app).toBe('合计:20实收:20（欠款:0）')
  await pickRow(app, '费用类型', '优惠')
  await foot(app).toBe('合计:0实收:0（欠款:0）')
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
