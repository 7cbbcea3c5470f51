/*
 * Types figures into number boxes key by key and checks what the box shows, what the totals make
 * of it and what is sent to the service. The helper type taps a box and then types, shows polls
 * the value of a box, and the service's calls tell what was sent. Leaving a box matters in several
 * tests, because a figure is tidied or put back only then; a tap on the remarks field does that.
 * The order of typing, leaving and looking must therefore be kept.
 */
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import { inSheet, tickAssets } from '../assets/steps'
import { asOwner, delayAnswer, go, halfType, input, lastTo, pickIn, refused, sees, tap, top } from '../steps'
import { chooseGoods, foot, paper, pickRow } from '../trade/steps'

/** As a person does it: a tap into the box, whose figure is then typed over key by key. */
async function type(app: App, label: string, keys: string) {
  // The tap has to select the old figure. If it did not, the keys would be added to that figure
  // instead of replacing it.
  await input(app, label).tap()
  await app.page.keyboard.type(keys)
}
/**
 * Hands back the poll, not a result: the caller adds the matcher, and the box gets time to reach
 * the value.
 */
const shows = (app: App, label: string) => expect.poll(() => input(app, label).inputValue())

test.each(['finger', 'mouse'])('a figure is typed over wherever a %s taps it, every time', async (pointer) => {
  // Playwright's tap works only in a context with touch, so the kind of pointer decides both the
  // context and the call below.
  const isFinger = pointer === 'finger'
  const app = await openApp({
    at: 'pages/psi/sales/create/create',
    context: { hasTouch: isFinger, isMobile: isFinger },
  })
  await sees(app, '杭州总仓')
  await chooseGoods(app, { [paper]: 1 })
  await top(app).getByRole('region', { name: '商品' }).getByText(paper).click()
  for (const label of ['数量', '单价（元）']) {
    const figure = input(app, label)
    const { width, height } = (await figure.boundingBox())!
    // One spot near the left edge and two near the right, since a tap there would put the cursor
    // before or behind the figure. If the selection were lost, 18 would become something like 1718
    // or 1817 instead of 17.
    for (const x of [2, width - 40, width - 28]) {
      await figure.fill('18')
      for (const _ of ['to enter', 'to be sure'])
        await (isFinger ? figure.tap : figure.click).call(figure, { position: { x, y: height / 2 } })
      await app.page.keyboard.type('17')
      expect(await figure.inputValue()).toBe('17')
    }
  }
})

test('who looks something up in another window is still in the box afterwards', async () => {
  const app = await openApp({ at: 'pages/apv/create/loan/loan' })
  await type(app, '借款金额(元)', '12')
  // the window takes the focus along and brings it back, while the box stays the active element
  for (const event of ['blur', 'focus']) await input(app, '借款金额(元)').dispatchEvent(event)
  await app.page.keyboard.type('50')
  // The first figure stays and 50 is added to it. Had the returning focus selected the box again,
  // only 50 would be left.
  await shows(app, '借款金额(元)').toBe('1250')
})

test('a figure that arrives in place of a selected one is typed over', async () => {
  const app = await openApp({ at: 'pages/fa/inbound/create/create' })
  const price = await delayAnswer(app, 'GetModelData')
  await pickIn(app, '请选择标准型号', '液晶显示器')
  await input(app, '单价').tap()
  // The answer is let go only after the tap, so the price changes while the old one is selected.
  // The new price has to be selected again, or 800 would be added to it.
  price.go()
  await shows(app, '单价').toMatch(/^[1-9]/)
  await app.page.keyboard.type('800')
  await shows(app, '单价').toBe('800')
})

test('an amount goes to the cent once its box is left, and is sent as it shows', async () => {
  const app = await openApp({ at: 'pages/psi/receivable/createdetails/createdetails?id=9' })
  await top(app).getByText('8784.00').waitFor()
  await type(app, '收款金额（元）', '3000')
  await input(app, '备注').tap()
  await top(app).getByText('收款金额（元）').tap() // its label selects the figure, too
  await app.page.keyboard.type('33.335')
  await shows(app, '收款金额（元）').toBe('33.335')
  await tap(app, '确定')
  // The box showed 33.335 while it was being typed in. The tap on the button leaves it, and the
  // amount is rounded to 33.34 before it is sent.
  await lastTo(app, 'psi/Receivable/CreateDetails').toMatchObject({ PayAmount: '33.34' })
})

test('what is plainly a number counts and is sent as that; the rest is refused, after the form’s own rules', async () => {
  const app = await openApp({ at: 'pages/psi/sales/create/create' })
  await sees(app, '杭州总仓')
  await chooseGoods(app, { [paper]: 1 })
  await top(app).getByRole('region', { name: '商品' }).getByText(paper).click()
  await type(app, '数量', '１２')
  await type(app, '单价（元）', '12。5')
  await tap(app, '确定')
  // Full-width digits and an ideographic full stop count as plain ones: 12 pieces at 12.5 make
  // 150.
  await foot(app).toMatch(/^合计:150/)

  // Letters, an exponent, and a comma that does not set off three digits are refused. The last
  // case differs from 1,350 further down, which is accepted.
  for (const keys of ['5abc', '1e3', '12,5']) {
    await type(app, '其他金额', keys)
    await refused(app, '其他金额格式错误', '结算')
  }
  await type(app, '金额（元）', '三')
  await refused(app, '结算账户金额格式错误', '结算')

  // what is being composed is left alone
  await input(app, '其他金额').tap()
  await halfType(app, '１，２００')
  await shows(app, '其他金额').toBe('１，２００')
  // Half-typed text does not count yet, so the total is still 150 although the box shows more.
  // Once the text is inserted for good, 1200 is added and the total becomes 1350.
  await foot(app).toMatch(/^合计:150/)
  await app.page.keyboard.insertText('１，２００')
  await foot(app).toMatch(/^合计:1350/)
  await input(app, '备注').tap()
  // Only leaving the box turns the full-width text with its comma into plain digits.
  await shows(app, '其他金额').toBe('1200')
  await type(app, '金额（元）', '1,350')
  await tap(app, '结算')
  await lastTo(app, 'Sales/create').toMatchObject({
    ...{ goodsquantity0: 12, goodsprice0: '12.5', otherexpenses: '1200', amount0: '1350' },
  })
})

test('where a rule puts an amount back, the box shows it', async () => {
  const app = await openApp({ at: 'pages/psi/sales/create/create' })
  await pickRow(app, '费用类型', '优惠')
  await type(app, '优惠金额', '35') // before there are any goods
  await input(app, '备注').tap()
  // Without goods there is nothing to take 35 off, so the amount goes back to 0. Adding goods
  // afterwards must not bring it back.
  await shows(app, '优惠金额').toBe('0')
  await chooseGoods(app, { [paper]: 1 })
  await shows(app, '优惠金额').toBe('0')
  await type(app, '优惠金额', '12345') // too much as a whole, not after its first digits
  await input(app, '备注').tap()
  await shows(app, '优惠金额').toBe('0')

  await go(app, 'pages/psi/salesReturn/create/create?relationid=9')
  await top(app).getByRole('region', { name: '商品' }).locator('.goods').first().click()
  await type(app, '数量', '1')
  await tap(app, '确定')
  const { unpaidamount } = asOwner(app, 'GET psi/SalesReturn/GetRelationSales', { id: 9 })
  // The unpaid amount with a 9 behind it is too much. It is put back to the unpaid amount while
  // the box still has the focus, without waiting for it to be left.
  await type(app, '未收退款', `${unpaidamount as number}9`)
  await shows(app, '未收退款').toBe(String(unpaidamount))
  await input(app, '备注').tap()
  await type(app, '未收退款', '10')
  await shows(app, '未收退款').toBe('10')
})

test.each([
  ['hr/staff/views/contract/edit/edit?id=12', '', '合同工资', '8,5'],
  ['hr/staff/views/social/social?id=5', '编辑', '社保基数', '5000元'],
  ['crm/contract/views/views?id=1', paper, '单价（元）', '1.2.3'],
  ['crm/seaManagement/edit/edit?id=1', '', '每个员工最多领取多少客户', '2.5'],
])('%s refuses what is no number, although it has no rule for it', async (address, opened, label, keys) => {
  const app = await openApp({ at: `pages/${address}` })
  if (opened) await top(app).getByText(opened).first().click()
  await type(app, label, keys)
  await refused(app, `${label}格式错误`)
  // No request whose route speaks of editing or saving may have gone out, so the refusal came from
  // the app itself.
  expect(app.service.calls.filter(({ route }) => /edit|save/i.test(route))).toEqual([])
})

test('a line takes over the whole part of a typed count at each key, and never less than nothing', async () => {
  const app = await openApp({ at: 'pages/fa/maintenanceregister/create/create' })
  await tickAssets(app, '投影仪')
  // Only the whole part of a count is used: 12 times 80.5 is 966, and 2.5 counts as 2, which at
  // 1200 makes 2400. A count of -2 becomes 0, and so does the sum.
  for (const [count, price, sum] of [
    ['１２', '80。5', '共维修12 合计¥966'],
    ['2.5', '１，２００', '共维修2 合计¥2400'],
    ['-2', '12,5', '共维修0 合计¥0'],
  ]) {
    await inSheet(app, '投影仪', async () => {
      await type(app, '数量', count)
      await type(app, '单价', price)
    })
    await sees(app, sum)
  }
})
