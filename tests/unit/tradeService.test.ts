/*
 * Runs orders, returns and later payments through the routes of a started service, for the sales
 * and the purchase side alike. Orders are created and examined first, then returns are written
 * against them, since a return is measured by what is left of its order. The service is started
 * once and its data stays from test to test, so documents take fresh numbers.
 */
import { afterAll, describe, expect, test } from 'vitest'
import { startService } from '../../server/service'

const service = await startService()
afterAll(service.stop)
const [company] = service.companies
const call = <Answer>(route: string, sent: object) => company.call<Answer>(company.people.rows[0], route, sent)
/**
 * Customer and supplier are both sent so that one head serves both sides. Nothing is paid with the
 * order, which leaves its whole worth open.
 */
const head = {
  ...{ servicedate: company.today(), brokerageid: 1, warehouseid: 1, customerid: 1, supplierid: 1 },
  ...{ amounttype: '其他', otherexpenses: 0, ignorewarning: true, accounts: [{ accountid: 1, amount: 0 }] },
}
let written = 0
const nextNumber = () => `N${++written}`
const line = (goodsquantity: number, goodsid = 1) => ({ goodsid, goodsquantity, goodsprice: 10, relationreturnid: 1 })

// The two sides follow the same rules but differ in route names and in the HTTP method, so each
// route is spelled out with its method.
describe.each([
  {
    kind: 'Sales',
    voidOrder: 'GET psi/Sales/ToVoid',
    reviewReturn: 'POST psi/SalesReturn/Examine',
    debt: 'Receivable',
    settle: 'CreateDetails',
    source: 'GetRelationSales',
  },
  {
    kind: 'Stock',
    voidOrder: 'POST psi/Stock/ToVoid',
    reviewReturn: 'GET psi/StockReturn/Examine',
    debt: 'Payable',
    settle: 'DetailCreate',
    source: 'GetStockData',
  },
])('the returns of $kind', ({ kind, voidOrder, reviewReturn, debt, settle, source }) => {
  // The order is examined at once and worth 6 × 10 = 60.
  function orderOfSix(number = nextNumber()) {
    const { id } = call<{ id: number }>(`POST psi/${kind}/create`, { ...head, number, detail: [line(6)] })
    call(`POST psi/${kind}/Examine`, { ids: id })
    return id
  }
  // The return is only written here and takes nothing from the order until `review` is called.
  const writeReturn = (relationid: number, ...detail: object[]) =>
    call<{ id: number }>(`POST psi/${kind}Return/create`, { ...head, number: nextNumber(), relationid, detail }).id
  const review = (ids: number) => call(reviewReturn, { ids })

  test('refuse an amount that is no number', () => {
    const sent = { ...head, number: nextNumber(), relationid: orderOfSix(), detail: [line(1)] }
    // A lenient parser would read the first two as 5 and 1; they have to be refused as a whole.
    for (const amounts of [
      { otherexpenses: '5abc' },
      { unpaidamount: '1,200' },
      { accounts: [{ accountid: 1, amount: '三' }] },
    ])
      expect(() => call(`POST psi/${kind}Return/create`, { ...sent, ...amounts })).toThrow('金额格式错误')
  })

  test('take back no more than is left of the order', () => {
    const order = orderOfSix()
    expect(() => writeReturn(order, line(7))).toThrow('最多可退6')
    // Lines of the same goods are added up: 4 + 3 = 7 is more than 6.
    expect(() => writeReturn(order, line(4), line(3))).toThrow('最多可退6')
    expect(() => writeReturn(order, line(1, 2))).toThrow('不在关联单据中')

    // each fits alone, so the second can only be stopped at its review
    const [first, second] = [writeReturn(order, line(4)), writeReturn(order, line(4))]
    review(first)
    expect(() => review(second)).toThrow('最多可退2')
    // An edit is measured like a review: 4 of 6 are gone, so 3 is too many even though it is less
    // than the 4 written before.
    expect(() =>
      call(`POST psi/${kind}Return/Edit`, {
        ...head,
        number: 'EDITED',
        id: second,
        relationid: order,
        detail: [line(3)],
      }),
    ).toThrow('最多可退2')

    // Exactly the remaining 2 still fit. After that the order is used up, and even 1 gets a
    // message of its own.
    review(writeReturn(order, line(2)))
    expect(() => writeReturn(order, line(1))).toThrow('全部退货，不能退货')
  })

  test('and what is paid later show in the list and in the next return as they do in the debt', () => {
    const order = orderOfSix('LATER')
    const paid = {
      ...head,
      number: nextNumber(),
      [`${debt}id`]: order,
      belongerid: 1,
      accountid: 1,
      payamount: 25,
      discountamount: 5,
    }
    call(`GET psi/${debt}/Examine`, call<object>(`POST psi/${debt}/${settle}`, paid))
    review(writeReturn(order, line(1)))

    // Of 60, 25 was paid, 5 was discounted and 10 went back with the return, so 20 is open. This
    // route gives texts with two decimals, the others numbers.
    expect(call(`GET psi/${debt}/GetInfo`, { id: order })).toMatchObject({ payamount: '25.00', unpaidamount: '20.00' })
    expect(call(`POST psi/${kind}/list`, { key: 'LATER' })).toMatchObject({
      ...{ totalamount: 60, payamount: 25, unpaidamount: 20 },
      rows: [{ payamount: 25 }],
    })
    expect(call(`GET psi/${kind}Return/${source}`, { id: order })).toMatchObject({ refundamount: 25, unpaidamount: 20 })
  })

  test('keep their order from being voided until they are void themselves', () => {
    const order = orderOfSix()
    // Both are written while the order still stands, as the second has to be there when the order
    // becomes void.
    const [reviewed, waiting] = [writeReturn(order, line(2)), writeReturn(order, line(1))]
    review(reviewed)
    expect(() => call(voidOrder, { ids: order })).toThrow('已有退货，不能作废')

    call(`POST psi/${kind}Return/ToVoid`, { ids: reviewed })
    // The return that still waits for its review doesn't hold the order back; it can just no
    // longer be reviewed itself.
    call(voidOrder, { ids: order })
    expect(() => review(waiting)).toThrow('已作废，不能退货')
  })
})

test('a rejected order is listed, but counts in no total', () => {
  const sent = { ...head, number: 'REJECTED', detail: [line(6)] }
  const { id } = call<{ id: number }>('POST psi/Sales/create', sent)
  call('POST psi/Sales/RejectHandle', { id, content: '重复' })
  // `total` counts the rows found, so it is 1 while the order's 60 is missing from the sums.
  expect(call('POST psi/Sales/list', { key: 'REJECTED' })).toMatchObject({
    ...{ total: 1, quantity: 0, totalamount: 0, payamount: 0, unpaidamount: 0 },
  })
})
