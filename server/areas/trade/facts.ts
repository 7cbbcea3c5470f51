/*
 * Turns the bills of one trade kind into rows for the money, debt and stock ledgers. The three
 * functions read the booked bills when they are called and keep nothing in between. Direction
 * comes from the kind: money takes its sign, stock takes the opposite one, and debt turns negative
 * for returns.
 */
import type { Area, Company } from '../../frame/company'
import { sourceOf, type ReviewedTable } from '../../frame/reviewed'
import { kinds, paidOf, partnerOf, totalOf, type Bill, type Kind, type Trade } from './bills'

/** What the reviewed documents of a kind have done to accounts, debts and stock. */
export function factsOf(
  company: Company,
  kind: Kind,
  table: ReviewedTable<Trade>,
  stateOf: (bill: Bill) => string,
): Area['facts'] {
  const { partner, sign, moved, booked } = kinds[kind]
  // A return totalling 80 with 30 paid back is told as amount -80 and paid -30. With nothing paid
  // the product would be -0, which the `|| 0` below turns into 0.
  const owed = kind.endsWith('return') ? -1 : 1
  return {
    // Zero amounts are dropped before numbering, so amounts 50, 0 and 20 give lineid 1 and 2.
    money: () =>
      table.booked().flatMap((bill) =>
        bill.accounts
          .filter(({ amount }) => amount)
          .map(({ accountid, amount }, i) => ({
            ...sourceOf('psi', booked, bill),
            lineid: i + 1,
            accountid,
            amount: sign * amount,
            partnerid: bill.partnerid,
            partnername: partnerOf(company, kind, bill),
          })),
      ),
    debt: () =>
      table
        .booked()
        .filter(({ partnerid }) => partnerid)
        .map((bill) => ({
          ...sourceOf('psi', booked, bill),
          ...bill.contract,
          partner,
          partnerid: bill.partnerid,
          amount: owed * totalOf(bill),
          paid: owed * paidOf(bill) || 0,
          sourceid: bill.relationid || undefined,
          state: stateOf(bill),
        })),
    // Lines keep their own id here, and cost is told for the supplier side alone.
    stock: () =>
      table.booked().flatMap((bill) =>
        bill.detail
          .filter(({ goodsquantity }) => goodsquantity)
          .map((line) => ({
            ...sourceOf('psi', moved, bill),
            lineid: line.id,
            goodsid: line.goodsid,
            warehouseid: bill.warehouseid,
            quantity: -sign * line.goodsquantity,
            cost: partner === 'supplier' ? line.goodsprice : undefined,
            partnername: partnerOf(company, kind, bill),
          })),
      ),
  }
}
