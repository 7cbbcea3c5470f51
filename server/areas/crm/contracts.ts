/*
 * Keeps contracts and serves their routes, including turning an opportunity into a contract and a
 * contract into a sales order. A contract's state has two sources: a stored one that people pick,
 * and one worked out from the linked sales order, which wins while such an order exists. That link
 * isn't kept here but asked of the trading area, so views, filters and the order check go through
 * the same helper to agree on the state. The form reader is shared by the contract's own form and
 * by the opportunity's transfer, which differ in the key that carries the state.
 */
import { debtsOf, isOrigin, unpaid } from '../../data/debts'
import { defaultWarehouse, stockOf } from '../../data/goods'
import { isKnown, refuseIf } from '../../frame/checks'
import type { Ask } from '../../frame/company'
import { nameIn } from '../../frame/lookups'
import { storedFiles } from '../../frame/records'
import { areAsked, ints, isAmount, texts } from './fields'
import { linesFrom, shownLines } from './goods'
import { contractStates, contractTypes, idOf, settlements, stages } from './lookups'
import { records, teamFrom, type Records } from './records'
import type { Contract, Opportunity, Tables } from './tables'

/**
 * These two states are worked out from a sales order, so nobody may pick them. What is left in
 * byHand is what the form and the state route accept; 成功结束 is in both worlds, since a paid order
 * leads to it as well.
 */
const byOrder = [idOf(contractStates, '销售单未审核'), idOf(contractStates, '完成未结清')]
const byHand = contractStates.filter(({ id }) => !byOrder.includes(id))

/** The sales order that names the contract, wherever it was written. A voided one doesn't count. */
const orderOf = ({ company }: Tables, { id }: Contract) =>
  company.call<{ id: number }>(company.people.rows[0], 'CALL psi/Sales/OfContract', { id }).id

/** The reviewed sales order of a contract, followed by its returns and by what was collected on it. */
export function orderDebts(crm: Tables, row: Contract) {
  const relationsalesid = orderOf(crm, row)
  // Without an order the debts aren't read. The result is also empty when the order is not among
  // the debts, and standing takes that as an order still to be reviewed.
  const debts = relationsalesid ? debtsOf(crm.company, 'psi', 'customer') : []
  // The id alone isn't enough: isOrigin keeps out other rows that carry the same id, and the rows
  // that belong to the order are then found by their sourceid.
  const order = debts.find((debt) => isOrigin(debt) && debt.id === relationsalesid)
  return order ? [order, ...debts.filter(({ sourceid }) => sourceid === order.id)] : []
}
/** A contract with a sales order stands as its order does; a voided order sets it free again. */
function standing(crm: Tables, row: Contract) {
  const relationsalesid = orderOf(crm, row)
  if (!relationsalesid) return { relationsalesid, statusid: row.statusid }
  const debts = orderDebts(crm, row)
  // An order with no debt rows gives 销售单未审核. If its rows leave 300 unpaid the state is 完成未结清, and
  // at 0 or less it is 成功结束.
  const state = !debts.length ? '销售单未审核' : unpaid(debts) > 0 ? '完成未结清' : '成功结束'
  return { relationsalesid, statusid: idOf(contractStates, state) }
}
/**
 * Expects the worked-out state, not the stored one. One contract makes one order at a time: as
 * soon as orderOf finds an order, this is false.
 */
function mayBeOrdered(crm: Tables, row: Contract) {
  const { relationsalesid, statusid } = standing(crm, row)
  return !relationsalesid && ['未开始', '执行中'].includes(nameIn(contractStates, statusid))
}

/**
 * The caller names the key of the state, 'State' for the contract's form and 'Status' for the
 * transfer. On an edit the customer comes from the old row, whatever was sent, so a contract can't
 * change hands and the contact must belong to that same customer.
 */
function readContract(crm: Tables, ask: Ask, stateKey: 'State' | 'Status', old?: Contract) {
  const customerid = old?.customerid ?? ask.int('CustomerId')
  const fields = texts(ask, 'number', 'name', 'starttime', 'endtime', 'signdate', 'remarks', 'files')
  refuseIf(
    [!fields.number, '请填写合同编号'],
    [!fields.name, '请填写合同名称'],
    [crm.contracts.rows.some((row) => row !== old && row.number === fields.number), '该合同编号已存在'],
    [
      !crm.contacts.rows.some((row) => row.id === ask.int('ContactsId') && row.customerid === customerid),
      '请选择联系人',
    ],
    [!isKnown({ rows: byHand }, ask.int(stateKey)), '请选择合同状态'],
    [!isAmount(ask.text('Amount')), '合同金额格式错误'],
  )
  // Number is sound for the amount because isAmount has passed the text: "12.5" gives 12.5 and
  // ".5" gives 0.5, while an empty or negative text was refused above.
  return {
    ...fields,
    ...texts(ask, 'partyb', 'partybmobil'),
    ...ints(ask, 'contactsid', 'typeid', 'settlementmethodid', 'partya'),
    ...teamFrom(crm.company, ask, old),
    ...{ customerid, statusid: ask.int(stateKey), amount: Number(ask.text('Amount')) },
    goods: linesFrom(crm, ask, old?.goods),
  }
}

export const makeContracts = (crm: Tables) =>
  records<Contract>(crm, {
    moduleid: 5,
    table: crm.contracts,
    team: (row) => row,
    read: (ask, old) => readContract(crm, ask, 'State', old),
    // No row counts as a rival here; readContract itself refuses a number that another contract
    // has.
    rivals: () => false,
    inUse: (row) => !!orderOf(crm, row),
    // Gives the message as the reason while there is an order, and false otherwise.
    closed: (row) => !!orderOf(crm, row) && '该合同已生成销售单',
    more(row) {
      // Worked out once for the row, so that the order's id, the state's id and its three names
      // agree with each other.
      const now = standing(crm, row)
      const status = nameIn(contractStates, now.statusid)
      return {
        ...{ ...now, status, statusname: status, stagename: status },
        customername: crm.customers.get(row.customerid).name,
        contactsname: crm.contacts.get(row.contactsid).name,
        typename: nameIn(contractTypes, row.typeid),
        settlementmethodname: nameIn(settlements, row.settlementmethodid),
        partyaname: crm.company.nameOf(row.partya),
        files: storedFiles(crm.company, row.files),
      }
    },
    logged: {
      ...{ number: '合同编号', name: '合同名称', contactsname: '联系人', typename: '合同类型', status: '合同状态' },
      ...{ amount: '合同金额', settlementmethodname: '结算方式', starttime: '合同开始日期', endtime: '合同结束日期' },
      ...{ partyaname: '我方签约人', partyb: '客户方签约人', signdate: '签约日期', remarks: '备注' },
    },
    search: ({ number }) => [number],
    // The state filter takes the worked-out state, as the views show it. Dates are compared as
    // texts: an empty StartTime lets every row through, and an empty EndTime is replaced by the
    // row's own. A row without a start date drops out once StartTime is given.
    where: (row, ask) =>
      areAsked(ask, row, 'customerid', 'contactsid', 'typeid', 'settlementmethodid', 'partya') &&
      areAsked(ask, standing(crm, row), 'statusid') &&
      ['', row.signdate].includes(ask.text('SignDate')) &&
      row.starttime >= ask.text('StartTime') &&
      row.endtime <= (ask.text('EndTime') || row.endtime),
  })

export function contractRoutes(crm: Tables, contracts: Records<Contract>, opportunities: Records<Opportunity>) {
  const { company } = crm
  const { table } = contracts
  // Staff who may take over, those in "more" first. The Set drops repeats and the filter drops the
  // 0 of a customer without an owner: with more 3, owner 3 and participants 1, the answer is 3 and
  // 1.
  const teamOfCustomer = (id: number, ...more: number[]) => {
    const { belongerid, participants } = crm.customers.get(id)
    return [...new Set([...more, belongerid, ...participants])]
      .filter(Boolean)
      .map((staff) => ({ id: staff, name: company.nameOf(staff) }))
  }

  function fromOpportunity(ask: Ask) {
    ask.need('客户关系.商机.编辑')
    const opportunity = opportunities.open(ask.int('OpportunityId'))
    // Has to come before the contract is added, as readContract checks the contact against the
    // customer that was sent, not against the opportunity's.
    refuseIf([ask.int('CustomerId') !== opportunity.customerid, '合同的客户必须是商机的客户'])
    const { id, name } = contracts.add(
      ask.me,
      readContract(crm, ask, 'Status'),
      `由商机“${opportunity.name}”生成了合同`,
    )
    // The contract must exist first, since its id is what ties the opportunity to it. The delete
    // route looks at this id to release the opportunity.
    Object.assign(opportunity, { contractid: id, stageid: idOf(stages, '赢单') })
    crm.note(ask.me, 4, opportunity.id, { comment: '生成合同', currentvalue: name, text: `生成了合同“${name}”` })
  }
  function generateSales(ask: Ask) {
    ask.need('客户关系.合同.生成销售单')
    ask.need('进销存')
    const row = table.get(ask.int('ContractId'))
    // Both refusals come before the order is made, so a contract that already has one, or has no
    // goods, leaves nothing behind in the trading area.
    refuseIf([!mayBeOrdered(crm, row), '该合同不能生成销售单'], [!row.goods.length, '请先在合同中添加商品'])
    // these rights are enough, also for those who may create no other order
    const maker = { ...ask.me, rights: [...ask.me.rights, '进销存.销售单.新建'] }
    // The order is made as a copy of the asker with one more right; ask.me itself keeps its
    // rights, and the copy ends with this call.
    const answer = company.call<{ id?: number }>(maker, 'POST psi/Sales/create', ask.sent)
    if (!answer.id) return answer // warnings: nothing was saved
    const number = ask.text('number')
    crm.note(ask.me, 5, row.id, { comment: '生成销售单', currentvalue: number, text: `生成了销售单 ${number}` })
    return answer
  }

  return {
    'POST crm/contract/list': contracts.list,
    'GET crm/contract/view': contracts.view,
    'POST crm/contract/create': contracts.create,
    'POST crm/contract/edit': contracts.edit,
    /** The opportunity that a deleted contract came from is open again. */
    'GET crm/Contract/delete': (ask: Ask) => {
      contracts.delete(ask)
      // Runs after the deletion, so that the removed contracts are no longer known. An opportunity
      // that never had a contract keeps its 0.
      for (const row of crm.opportunities.rows) if (!isKnown(table, row.contractid)) row.contractid = 0
    },
    'GET crm/Contract/ChangeContractStatus': contracts.setState('Status', 'statusid', byHand),
    'GET crm/Contract/AllowBelonger': (ask: Ask) => teamOfCustomer(ask.int('CustomerId'), ask.me.id),
    'GET crm/Opportunity/TransferAllowBelonger': (ask: Ask) => {
      const { customerid, belongerid, participants } = opportunities.table.get(ask.int('OpportunityId'))
      return teamOfCustomer(customerid, belongerid, ...participants)
    },
    'POST crm/Opportunity/Transfer': fromOpportunity,

    'GET crm/Contract/GetContractData': (ask: Ask) => {
      // There may be no default warehouse: the form then gets 0 and an empty name. The goods are
      // spread after the view, so these lines replace the ones it may carry.
      const warehouse = defaultWarehouse(company)
      const { goods } = table.get(ask.int('Id'))
      return {
        ...contracts.view(ask),
        ...{ warehouseid: warehouse?.id ?? 0, warehousename: warehouse?.name ?? '', goods: shownLines(crm, goods) },
      }
    },
    'POST crm/contract/GenerateSales': generateSales,
    'POST psi/Relaction/GetContractList': (ask: Ask) =>
      contracts.page(
        ask,
        table.rows.filter((row) => row.customerid === ask.int('RelationId') && mayBeOrdered(crm, row)),
      ),
    'GET psi/Relaction/GetContractGoodsList': (ask: Ask) => ({
      goods: shownLines(crm, table.get(ask.int('ContractId')).goods).map((line) => ({
        ...line,
        goodspic: company.goods.get(line.goodsid).goodspic,
        paperquantity: stockOf(company, line.goodsid, ask.int('WarehouseId')),
      })),
    }),
    /** For other areas: no phone can call it. */
    'CALL crm/Contract/Get': (ask: Ask) => {
      const { name, contactsid, belongerid, participants } = table.get(ask.int('id'))
      return { name, contactsid, contactsname: crm.contacts.get(contactsid).name, belongerid, participants }
    },
  }
}
