/*
 * Checks the arithmetic, the request bodies and the rules behind the four trade forms: sales,
 * purchase and their returns. Input comes from a new form, from an order that is being returned or
 * from a stored record, and the same input then feeds the totals, the body and the rules. All of
 * it is plain computation on objects, so no service is needed.
 */
import { expect, test } from 'vitest'
import type { GoodsLine } from '@/business/goods/lines'
import { heldAmounts, payableOf, totalOf } from '@/business/trade/form/amounts'
import { tradeBody, tradeRules } from '@/business/trade/form/bodies'
import { fromOrder, newInput, storedInput, type TradeInput } from '@/business/trade/form/input'
import { purchase, purchaseReturn, sales, salesReturn } from '@/business/trade/kinds'
import type { TradeDocument } from '@/business/trade/records'
import { checkRules } from '@/util/form'

const line = (goodsquantity: number | string, goodsprice: number | string, id?: number) =>
  ({ id, goodsid: 7, goodsquantity, goodsprice }) as GoodsLine
const cash = { accountid: 1, accountname: '现金', amount: 80 }
/**
 * Goods worth 10 × 10 = 100 are the base of the totals below. A change replaces a whole key, so a
 * given `detail` takes the place of the line and isn't added to it.
 */
const form = (change: Partial<TradeInput> = {}): TradeInput => ({
  ...newInput(),
  number: 'D1',
  servicedate: '2026-05-12',
  brokerageid: 2,
  warehouseid: 3,
  detail: [line(10, 10)],
  accounts: [cash],
  ...change,
})
const record = (fields: object) => fields as TradeDocument
/**
 * The goods are worth 2.5 × 40 = 100; the second line has nothing left to return. A positive
 * `otherexpenses` is a fee, a negative one a discount.
 */
const order = (otherexpenses: number) => {
  const lines = [line(2.5, 40, 11), line(0, 5, 12)]
  return record({
    id: 9,
    quantity: 2.5,
    otherexpenses,
    unpaidamount: 60,
    refundamount: 10,
    goods: lines,
    detail: lines,
    files: [{ savename: 'order.png' }],
  })
}

// Sales take the sign from `amounttype`, purchases from the amount itself. A discount above the
// goods' worth is left out altogether: 150 off 100 gives 100, not 0. Results are compared exactly,
// so a sum such as 3 × 0.1 must be rounded, as binary floating point makes it 0.30000000000000004.
test.each([
  ['a fee is added', sales, { otherexpenses: '20' }, 120],
  ['a negative fee counts nothing', sales, { otherexpenses: '-5' }, 100],
  ['any other type is taken off', sales, { amounttype: '抹零', otherexpenses: 0.1 }, 99.9],
  ['a discount may take all', sales, { amounttype: '优惠', otherexpenses: 100 }, 0],
  ['but no more', sales, { amounttype: '优惠', otherexpenses: 150 }, 100],
  [
    'a fraction counts in full, without binary noise',
    sales,
    { detail: [line(2.5, 10), line(3, '0.1'), line('', 5)] },
    25.3,
  ],
  ["a purchase's fee keeps its sign", purchase, { otherexpenses: '-150' }, -50],
  ['so does that of its return', purchaseReturn, { otherexpenses: '-20' }, 80],
  ['a sales return without an order has none', salesReturn, { otherexpenses: 20 }, 100],
  ["its order's fee goes back", salesReturn, fromOrder(salesReturn, order(30)), 130],
  ["its order's discount is kept back", salesReturn, fromOrder(salesReturn, order(-30)), 70],
  ['likewise on the purchase side', purchaseReturn, fromOrder(purchaseReturn, order(-30)), 70],
])('the total: %s', (_, kind, change, total) => {
  expect(totalOf(kind, form(change))).toBe(total)
})

test("a return takes its order's lines, and its fee and open amount only while all of them go back", () => {
  const returned = form(fromOrder(salesReturn, order(-30)))
  // Each line is a new one (id 0) that points back to the order's line and keeps the order's
  // quantity in `fixcount`. A sales return keeps the line with quantity 0, while a purchase return
  // drops it.
  expect(returned.detail).toMatchObject([
    { id: 0, relationreturnid: 11, fixcount: 2.5, goodsquantity: 2.5 },
    { id: 0, relationreturnid: 12, fixcount: 0 },
  ])
  expect(returned).toMatchObject({ relationid: 9, attached: '', files: [] })
  expect(heldAmounts(salesReturn, returned)).toEqual({ otherexpenses: 30, unpaidamount: 60 })
  // With 2 of 2.5 going back the return is partial, and the order's discount no longer applies.
  expect(heldAmounts(salesReturn, { ...returned, detail: [line(2, 40)] }).otherexpenses).toBe(0)

  // what is typed for a part holds for that part, and up to its worth and to what is open
  const openOf = (quantity: number, unpaid: string, typedFor = quantity) => {
    // `worth` records which part the amount was typed for: 40 for each unit. Once the part's worth
    // differs, the typed amount no longer holds.
    const source = { ...returned.source!, partly: { worth: typedFor * 40, unpaid } }
    const part = { ...returned, source, detail: [line(quantity, 40)] }
    return [heldAmounts(salesReturn, part).unpaidamount, payableOf(salesReturn, part)]
  }
  // The part is worth 40 and 35 of it stays unpaid, which leaves 5 to pay out.
  expect(openOf(1, '35')).toEqual(['35', 5])
  // The typed 600 is cut to the 60 that is open. Of the worth of 80 that would leave 20, but no
  // more than the refundable 10 is paid.
  expect(openOf(2, '600')).toEqual([60, 10])
  expect(openOf(1, '600')).toEqual([40, 0])
  // Typed for 2 units, but only 1 goes back: the 5 is ignored and the open amount covers the whole
  // worth of 40.
  expect(openOf(1, '5', 2)).toEqual([40, 0])
  // All goods go back, so the order's own 60 counts and not the typed 50: 100 - 30 - 60 = 10.
  expect(openOf(2.5, '50')).toEqual([60, 10])
  // a discount that was given when the rest was collected isn't paid out
  const settled = { ...order(-30), unpaidamount: 0, refundamount: 64 }
  // Goods less discount come to 70, but only 64 was refundable.
  expect(payableOf(salesReturn, form(fromOrder(salesReturn, settled)))).toBe(64)

  const toSupplier = form(fromOrder(purchaseReturn, order(-30)))
  expect(toSupplier.detail).toHaveLength(1)
  // The sign differs by side: the sales return holds the discount of -30 as 30, the purchase
  // return as -30.
  expect(heldAmounts(purchaseReturn, toSupplier).otherexpenses).toBe(-30)
})

test('a stored return pays what it did, also if its figures come as texts, as null or without an order', () => {
  const stored = (own: object, source?: TradeDocument) => {
    const amounts = { quantity: '1', unpaidamount: '35', refundamount: '10' }
    const input = storedInput(salesReturn, record({ detail: [line(1, 40)], ...amounts, ...own }), source)
    const now = { ...input, source: input.latest ?? input.source }
    return [heldAmounts(salesReturn, now).unpaidamount, payableOf(salesReturn, now)]
  }
  expect(stored({ relationid: 9 }, order(-30))).toEqual([35, 5])
  expect(stored({ relationid: 9, unpaidamount: null }, order(-30))).toEqual([0, 10])
  // Without an order nothing limits the payment, so the full worth of 1 × 40 is paid.
  expect(stored({ relationid: 0, unpaidamount: null, refundamount: null })).toEqual([0, 40])
})

/**
 * The trip through JSON drops keys that are undefined, which `Object.entries` would otherwise list
 * among the attachments.
 */
const wire = (body: object) => JSON.parse(JSON.stringify(body))
/**
 * The first goods line and the first account are sent twice: in their lists, and flat under keys
 * that end in 0.
 */
const shared = {
  ...{ number: 'D1', servicedate: '2026-05-12', brokerageid: 2, warehouseid: 3, otherexpenses: 0, remarks: '' },
  ...{ detail: [{ goodsid: 7, goodsquantity: 10, goodsprice: 10 }], goodsid0: 7, goodsquantity0: 10, goodsprice0: 10 },
  ...{ accounts: [cash], accountid0: 1, amount0: 80 },
}
const customer = { customerid: 0, contractid: 0 }
const relation = { relationid: 0, relationnumber: '', unpaidamount: 0, files: 'a.png' }
test.each([
  [
    sales,
    {
      ...customer,
      amounttype: '其他',
      noticestaffid: 0,
      noticedatetime: '',
      ignorewarning: false,
      files: '',
      Files: 'a.png',
    },
  ],
  [salesReturn, { ...customer, ...relation }],
  [purchase, { supplierid: 0, files: 'a.png' }],
  [purchaseReturn, { supplierid: 0, ...relation }],
])('the body of $name has its own keys and no others', (kind, own) => {
  expect(wire(tradeBody(kind, form({ attached: 'a.png' })))).toEqual({ ...shared, ...own })
})

test('a corrected sales order names its attachments anew only once they have changed, and after the old ones', () => {
  const stored = storedInput(sales, record({ id: 4, remarks: null, goods: null, files: [{ savename: 'a.png' }] }))
  // Sales use two keys that differ only in case, so the pattern ignores case. The pairs stay in
  // the order of the body, which the test compares as well.
  const attachments = (input: TradeInput) =>
    Object.entries(wire(tradeBody(sales, input))).filter(([key]) => /^files$/i.test(key))
  expect(stored).toMatchObject({ remarks: '', detail: [] })
  expect(attachments(stored)).toEqual([['files', 'a.png']])
  expect(attachments({ ...stored, attached: '' })).toEqual([
    ['files', 'a.png'],
    ['Files', ''],
  ])
})

// Several rows hold two faults to fix which one is told first: the number before the warehouse,
// the goods before the accounts. A message gives the position only if there is more than one line.
// An empty amount passes when there are no goods.
test.each([
  [sales, { number: '', warehouseid: 0 }, '请填写单据编号'],
  [purchase, { warehouseid: 0 }, '请选择仓库'],
  [purchaseReturn, { brokerageid: 0 }, '请选择供应商'],
  [salesReturn, { brokerageid: 0 }, '请选择经手人'],
  [sales, { detail: [line(1, 1), line(1, '')], accounts: [{ ...cash, accountid: 0 }] }, '商品2金额不能为空'],
  [sales, { detail: [line(1, '1,5')] }, '商品金额格式错误'],
  [sales, { accounts: [{ ...cash, accountid: 0 }] }, '请选择结算账户的账户选项'],
  [sales, { accounts: [cash, { ...cash, amount: '' }] }, '结算账户2金额不能为空'],
  [sales, { detail: [], accounts: [{ ...cash, amount: '' }] }, undefined],
])('the first fault is told: %#', (kind, change, message) => {
  const input = form(change)
  expect(checkRules(tradeBody(kind, input), tradeRules(kind, input))).toBe(message)
})
