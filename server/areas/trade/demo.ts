/*
 * Generates sample orders and returns by arithmetic on their index, without random numbers, so the
 * pattern is the same on each run. Sales and purchases are built from the company's goods and
 * their prices. Returns are derived afterwards from finished orders, which must therefore be
 * passed in their original sequence.
 */
import { demoBuyers } from '../../data/customers'
import type { Goods } from '../../data/goods'
import type { Company } from '../../frame/company'
import { demoHead, demoState, type Head, type State } from '../../frame/reviewed'
import { totalOf, type Bill, type Line, type Trade } from './bills'

/**
 * Ids of the settlement accounts, which must exist in the company under these numbers.
 */
const [cash, bank, alipay] = [1, 2, 3]
/** The goods that each of the first five suppliers delivers, and how many at a time: about as many as are sold. */
const deliveries: [goodsid: number, quantity: number][][] = [
  [
    [3, 800],
    [4, 650],
    [8, 250],
  ],
  [
    [1, 350],
    [2, 400],
    [5, 250],
  ],
  [
    [7, 180],
    [10, 15],
  ],
  [
    [6, 450],
    [12, 600],
  ],
  [
    [9, 150],
    [11, 40],
  ],
]

/** Companies take dear goods in small numbers and cheap ones by the hundred; the shop sells a few pieces at a time. */
function lotOf({ retailprice }: Goods, shop: boolean) {
  // The tests run from dear to cheap and the first match wins: at a price of 250 the shop sells 4,
  // a company takes 15.
  if (shop) return retailprice > 300 ? 1 : retailprice > 80 ? 4 : 10
  return retailprice > 1000 ? 1 : retailprice > 300 ? 3 : retailprice > 100 ? 15 : retailprice > 20 ? 10 : 40
}
/**
 * Line ids start at 1 within each bill.
 */
const line = (i: number, goodsid: number, goodsprice: number, goodsquantity: number): Line => ({
  ...{ id: i + 1, goodsid, goodsprice, goodsquantity },
  goodsremark: '',
})

function sale(company: Company, i: number): Trade & Head {
  // every seventh is sold over the counter of the shop, to nobody in particular
  const counter = i % 7 === 6
  // Picks one to three goods out of ids 1 to 12. The steps differ, so no article appears twice on
  // a bill: index 5 gives 2, 7 and 9.
  const goods = [0, 5, 7].slice(0, (i % 3) + 1).map((step) => ((i * 5 + step) % 12) + 1)
  const detail = goods.map((id, at) => {
    const article = company.goods.get(id)
    // Over the counter the lot is sold as it is; companies take 5 to 15 lots.
    return line(at, id, article.retailprice, lotOf(article, counter) * (counter ? 1 : 5 + ((i * 7 + at * 3) % 11)))
  })
  const fee = counter ? 0 : [0, 0, -20, 0, 30][i % 5]
  const total = totalOf({ detail, fee })
  // Every fourth order is on credit unless it falls on a counter sale, as index 20 does. Such an
  // order is about half paid, rounded to tens: 620 of a total of 1234.
  const onCredit = !counter && i % 4 === 0
  return {
    ...demoHead(company, 'XS', i, {
      state: demoState(i),
      brokerageid: [3, 3, 1, 7][i % 4],
      ispc: i % 5 === 4,
      remarks: fee > 0 ? '含送货上门费用，请提前半天电话联系收货人。' : '',
    }),
    partnerid: counter ? 0 : (i % (demoBuyers - 2)) + 1,
    warehouseid: counter ? 2 : 1,
    detail,
    fee,
    amounttype: fee < 0 ? '优惠' : '其他',
    accounts: [
      {
        accountid: counter ? cash : total > 800 ? bank : alipay,
        amount: onCredit ? Math.round(total / 20) * 10 : total,
      },
    ],
    noticestaffid: onCredit ? 3 : 0,
    noticedatetime: onCredit ? company.time(30 - i, '10:00') : '',
  }
}

/**
 * Orders lie two days apart, so 30 of them span about the same time as the 60 daily sales.
 */
function purchase(company: Company, i: number): Trade & Head {
  // Varies the usual quantity to 80, 100 or 120 percent: 800 becomes 640, 800 or 960. The usual
  // quantities are multiples of 5, which keeps the results whole.
  const detail = deliveries[i % 5].map(([id, usual], at) =>
    line(at, id, company.goods.get(id).stockprice, (usual * (4 + ((i + at) % 3))) / 5),
  )
  // The orders with freight are also the ones paid only in part, about half in round hundreds. The
  // returns below rely on the others being paid in full, so a change to this rhythm has to be
  // matched there.
  const fee = i % 4 === 2 ? 60 : 0
  const total = totalOf({ detail, fee })
  return {
    ...demoHead(company, 'JH', i * 2, {
      state: demoState(i),
      brokerageid: 7,
      ispc: i % 3 === 2,
      remarks: fee ? '运费由我方承担。' : '',
    }),
    partnerid: (i % 5) + 1,
    warehouseid: 1,
    detail,
    fee,
    accounts: [{ accountid: bank, amount: i % 4 === 2 ? Math.round(total / 200) * 100 : total }],
  }
}

/** Some two months of orders, the latest first. */
export const demoOrders = (company: Company, kind: 'sales' | 'stock') =>
  kind === 'sales'
    ? Array.from({ length: 60 }, (_, i) => sale(company, i))
    : Array.from({ length: 30 }, (_, i) => purchase(company, i))

/** Each is made against a reviewed order that was paid in full; `whole` takes all of it back. */
const returns: Record<'sales' | 'stock', [order: number, daysAgo: number, state: State, why: string, whole?: true][]> =
  {
    sales: [
      [3, 0, '未审核', '客户多订，未拆封退回。'],
      [8, 2, '已审核', '外包装破损。'],
      [10, 4, '已驳回', '客户反映颜色不符。'],
      [11, 6, '已审核', '客户项目取消，整单退回。', true],
      [12, 8, '已作废', '重复录入。'],
      [19, 18, '已审核', '型号发错。'],
    ],
    stock: [
      [5, 1, '未审核', '到货抽检不合格。'],
      [8, 5, '已审核', '运输途中受潮。'],
      [9, 9, '已驳回', '规格与订单不符。'],
      [10, 22, '已审核', '供应商发错批次，整单退回。', true],
    ],
  }
export const demoReturns = (company: Company, kind: 'sales' | 'stock', orders: Bill[]) =>
  returns[kind].map(([id, daysAgo, state, remarks, whole]): Trade & Head => {
    // Order numbers start at 1 and the array at 0, so the orders must be complete and in the
    // sequence of `demoOrders`.
    const order = orders[id - 1]
    // A partial return takes a fifth of the first line, rounded up so that it is never zero: 12
    // pieces give 3.
    const lines = whole
      ? order.detail
      : [{ ...order.detail[0], goodsquantity: Math.ceil(order.detail[0].goodsquantity / 5) }]
    // Copies the lines, leaving the order untouched, and ties each to the order line it came from.
    const detail = lines.map((returned) => ({ ...returned, relationreturnid: returned.id }))
    // The fee goes back only with the whole order, so that the refund then equals the order's
    // total.
    const fee = whole ? order.fee : 0
    return {
      ...demoHead(company, kind === 'sales' ? 'XT' : 'JT', daysAgo, { state, remarks, brokerageid: 7 }),
      partnerid: order.partnerid,
      warehouseid: order.warehouseid,
      relationid: order.id,
      detail,
      fee,
      unpaidamount: 0,
      accounts: [{ accountid: order.accounts[0].accountid, amount: totalOf({ detail, fee }) }],
    }
  })
