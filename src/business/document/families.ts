/** How each family of documents is reviewed, rejected and voided, and in which states: data only. */

/** The methods and the names of the id differ. */
export interface Call {
  url: string
  id: 'Id' | 'Ids' | 'id' | 'ids'
  method?: 'get' | 'post'
}
export interface Review<Bill> {
  /** The first part of its rights: "记账.收入管理". */
  right: string
  examine: Call
  reject: Call
  tovoid?: Call
  /** The states in which a document may be reviewed or rejected. */
  can: { edit?: (bill: Bill) => boolean; examine: (bill: Bill) => boolean; tovoid?: (bill: Bill) => boolean }
}

interface Flagged {
  isreview?: boolean
  isreject?: boolean
  isvoid?: boolean
}
interface Stated {
  state: string
}
interface Settlement {
  status: string
  type: string
}

const undecided = ({ isreview, isreject, isvoid }: Flagged) => !isreview && !isreject && !isvoid
const open = ({ isreview, isvoid }: Flagged) => !isreview && !isvoid
const counts = ({ isreview, isvoid }: Flagged) => !!isreview && !isvoid
const daily = { examine: undecided, tovoid: counts }
const entry = { ...daily, edit: open }
const transfer = {
  examine: undecided,
  tovoid: (bill: Flagged) => counts(bill) && !bill.isreject,
}
/** An entry that was created by another document can only be voided there. */
const settlement = (...madeBy: string[]) => ({
  examine: ({ status }: Settlement) => status === '未审核',
  tovoid: ({ status, type }: Settlement) => status === '已审核' && !madeBy.includes(type),
})
const asset = {
  edit: ({ state }: Stated) => state === '未审核' || state === '已驳回',
  examine: ({ state }: Stated) => state === '未审核',
}
const intake = { ...asset, edit: ({ state }: Stated) => state !== '已审核' }
const trade = { ...asset, tovoid: ({ state }: Stated) => state === '已审核' }

/** A call without the id's value: "GET Examine?Ids". Without a method it is a POST. */
type Action = `${'GET ' | ''}${Capitalize<string>}?${Call['id']}`
function row<Bill>(
  right: string,
  entity: string,
  can: Review<Bill>['can'],
  [examine, reject, tovoid]: readonly [Action, Action, Action?],
): Review<Bill> {
  const callOf = (action: Action): Call => {
    const [name, id] = action.replace('GET ', '').split('?')
    return { url: `/api/${entity}/${name}`, id: id as Call['id'], method: action.startsWith('GET ') ? 'get' : 'post' }
  }
  return { right, can, examine: callOf(examine), reject: callOf(reject), tovoid: tovoid && callOf(tovoid) }
}

const usual = ['Examine?Ids', 'RejectHandle?Id', 'ToVoid?Ids'] as const
const transfers = ['Examine?ids', 'RejectHandle?Id', 'ToVoid?ids'] as const
const settlements = ['GET Examine?Id', 'RejectHandle?Id', 'ToVoid?Ids'] as const
const dailies = ['GET Examine?Ids', 'RejectHandle?Id', 'GET ToVoid?Ids'] as const
const assets = ['Examine?Ids', 'Reject?Ids'] as const

/** The keys are the folders of the pages. */
// prettier-ignore
export const reviews = {
  'fs/incomedaily':          row('记账.收入管理', 'fs/IncomeDaily', entry, usual),
  'fs/paydaily':             row('记账.支出管理', 'fs/PayDaily', entry, usual),
  'fs/billtransfer':         row('记账.账户转账', 'fs/BillTransfer', transfer, transfers),
  'fs/receivable':           row('记账.客户应收', 'fs/Receivable', settlement('收入管理'), settlements),
  'fs/payable':              row('记账.供应商应付', 'fs/Payable', settlement('支出管理'), settlements),
  'psi/billtransfer':        row('进销存.账户转账', 'psi/BillTransfer', transfer, transfers),
  'psi/receivable':          row('进销存.客户应收', 'psi/Receivable', settlement('销售单出货', '销售单退货'), settlements),
  'psi/payable':             row('进销存.供应商应付', 'psi/Payable', settlement('进货单进货', '进货单退货'), settlements),
  'psi/incomeDaily':         row('进销存.日常收入', 'psi/IncomeAndPay', daily, dailies),
  'psi/payDaily':            row('进销存.日常支出', 'psi/IncomeAndPay', daily, dailies),
  // its view sends the review itself, because the answer may contain warnings that the user must confirm
  'psi/sales':               row('进销存.销售单', 'psi/Sales', trade, ['WarningExamine?Id', 'RejectHandle?Id', 'GET ToVoid?Ids']),
  'psi/salesReturn':         row('进销存.销售退货', 'psi/SalesReturn', trade, usual),
  'psi/stock':               row('进销存.进货单', 'psi/Stock', trade, usual),
  'psi/stockReturn':         row('进销存.进货退货', 'psi/StockReturn', trade, ['GET Examine?Ids', 'RejectHandle?Id', 'ToVoid?Ids']),
  'psi/InventoryAllocation': row('进销存.库存调拨', 'psi/InventoryAllocation', { examine: open }, ['GET Examine?Ids', 'RejectHandle?Id']),
  'fa/inbound':              row('固定资产.资产入库', 'fa/Inbound', intake, ['Examine?Ids', 'RejectHandle?Ids']),
  'fa/assetuserecover':      row('固定资产.领用退库', 'fa/AssetUseRecover', asset, assets),
  'fa/borrowrecover':        row('固定资产.借用归还', 'fa/BorrowRecover', asset, assets),
  'fa/assetallocation':      row('固定资产.资产调拨', 'fa/AssetAllocation', asset, assets),
  'fa/maintenancechange':    row('固定资产.维保信息变更', 'fa/MaintenanceChange', asset, assets),
  'fa/maintenanceregister':  row('固定资产.维修信息登记', 'fa/MaintenanceRegister', asset, assets),
  'fa/assetscrap':           row('固定资产.清理报废', 'fa/AssetScrap', asset, assets),
}
