/*
 * Defines how a sales order is read and maps the sales routes onto the tables that side builds.
 * Creating, editing and one form of review pass through unlessWarned, which answers with warnings
 * instead of acting until the user chooses to ignore them. The contract of an order is looked up
 * in customer relations by a call and copied onto the bill.
 */
import { refuseIf } from '../../frame/checks'
import type { Ask, Company } from '../../frame/company'
import { joined } from '../../frame/joined'
import { named } from '../../frame/lookups'
import { goodsTotalOf, readTrade, shownLine, totalOf, type Bill, type Trade } from './bills'
import { briefReport } from './brief'
import { side } from './side'
import { warningsOf } from './warnings'

/** The first is added to the goods; the others are taken off. */
export const feeTypes = named('其他 优惠 抹零')

/** Sales orders and their returns. */
export function sales(company: Company) {
  // The name and contact are stored with the bill as they are at this moment. An id of 0 means no
  // contract, and nothing is called.
  function contractOf(ask: Ask): Trade['contract'] {
    const contractid = ask.int('contractid')
    if (!contractid) return undefined
    type Contract = { name: string; contactsid: number; contactsname: string }
    const { name, contactsid, contactsname } = company.call<Contract>(ask.me, 'CALL crm/Contract/Get', {
      id: contractid,
    })
    return { contractid, contractname: name, contactsid, contactsname }
  }
  function read(ask: Ask, old?: Bill): Trade {
    const trade = readTrade(company, 'sales', ask, old)
    const amounttype = ask.text('amounttype')
    // A negative fee counts as 0, because the sign is set further down from the fee type.
    const fee = Math.max(0, trade.fee)
    // A discount may equal the goods total but not exceed it: with goods of 100, 优惠 of 100 passes
    // and 101 is refused. 其他 has no such limit, as it is added.
    refuseIf(
      [!feeTypes.some(({ name }) => name === amounttype), '请选择费用类型'],
      [amounttype !== '其他' && fee > goodsTotalOf(trade), '优惠金额不能大于商品金额'],
    )
    // A fee of 5 is stored as 5 for 其他 and as -5 for 优惠 or 抹零.
    return {
      ...trade,
      amounttype,
      fee: amounttype === '其他' ? fee : -fee,
      contract: contractOf(ask),
      noticestaffid: ask.int('noticestaffid'),
      noticedatetime: ask.text('noticedatetime'),
    }
  }
  const { orders, returns, checkSource, source, shownReturn } = side(company, 'sales', read)
  const { table } = orders

  /** Does what was asked, unless there are warnings that the user has not chosen to ignore. */
  function unlessWarned(ask: Ask, order: Trade, run: (ask: Ask) => object | void) {
    // With IgnoreWarning set the check is skipped altogether. Otherwise the order is compared with
    // the counted sales.
    const warningdata = ask.flag('IgnoreWarning') ? null : warningsOf(company, order, table.counted())
    // When there are warnings, run is not called and nothing is saved; id 0 and isreview false
    // tell the client so. Otherwise run gets the ask alone, not the order that was read for the
    // check.
    return warningdata ? { id: 0, isreview: false, warningdata } : { ...run(ask), warningdata }
  }

  return joined(orders, returns, {
    routes: {
      'GET psi/Sales/GetSalesData': table.view((order) => ({
        data: {
          ...orders.shown(order),
          goods: order.detail.map((line) => shownLine(company, 'sales', line)),
          otherexpenses: Math.abs(order.fee),
          noticestaffname: company.nameOf(order.noticestaffid ?? 0),
        },
        totalamount: totalOf(order),
      })),
      'POST psi/Sales/create': (ask) => {
        // The right is asked for before the warnings are worked out, since those disclose earlier
        // prices and stock.
        ask.need('进销存.销售单.新建')
        return unlessWarned(ask, read(ask), table.create)
      },
      'POST psi/Sales/Edit': (ask) => {
        // The old order is fetched first because reading an edit builds on it, and it is limited
        // to the unreviewed and rejected states.
        const [old] = table.take(ask, 'id', '编辑', '未审核', '已驳回')
        return unlessWarned(ask, read(ask, old), table.edit)
      },
      'POST psi/Sales/Examine': table.examine('ids'),
      'POST psi/Sales/WarningExamine': (ask) =>
        unlessWarned(ask, table.take(ask, 'id', '审核', '未审核')[0], table.examine('id')),
      'GET psi/Sales/ToVoid': table.tovoid('ids'),
      /** For other areas: the contract's order that isn't void, or 0. */
      'CALL psi/Sales/OfContract': (ask) => ({
        id:
          table.rows.find(({ contract, state }) => contract?.contractid === ask.int('id') && state !== '已作废')?.id ??
          0,
      }),
      /** For the demo: the order, and so its returns, came from that contract. */
      'CALL psi/Sales/SetContract': (ask) => {
        // The ask carries two ids: id names the order, and contractid is read by contractOf.
        const order = table.get(ask.int('id'))
        // The returns hold their own copy of the contract, so they must be changed along with the
        // order. Their state makes no difference here.
        for (const bill of [order, ...returns.table.rows.filter(({ relationid }) => relationid === order.id)])
          bill.contract = contractOf(ask)
      },

      'GET psi/SalesReturn/CheckBill': checkSource,
      'GET psi/SalesReturn/GetRelationSales': source,
      'GET psi/SalesReturn/GetSalresReturn': returns.table.view((bill) => ({
        ...shownReturn(bill),
        totalgoodsamount: goodsTotalOf(bill),
        totalamount: totalOf(bill),
      })),
      'POST psi/SalesReturn/create': returns.table.create,
      'POST psi/SalesReturn/Edit': returns.table.edit,
      'POST psi/SalesReturn/Examine': returns.table.examine('ids'),
      'POST psi/SalesReturn/ToVoid': returns.table.tovoid('ids'),

      'GET psi/BriefReport/GetInAndOutData': (ask) =>
        briefReport(company, ask, table.counted(), returns.table.counted()),
    },
  })
}
