/*
 * Lists the kinds of records that a memo can be linked to, and turns a stored link back into a
 * page address and texts to show. The short tuples in `kinds` are expanded once, at load, into
 * `memoLinkKinds`, which `recordPage` searches by `typeName`. Module ids tie the rest together:
 * the ids in `linkModules`, the positions of the groups in `kinds` and the cases of `linkedTexts`
 * have to agree.
 */
import { uri } from '@/platform/uri'
import type { GlyphName } from '@/components/display/glyphs'

export const linkModules = [
  { id: 1, name: 'FS', text: 'FS·记账' },
  { id: 2, name: 'PSI', text: 'PSI·进销存' },
  { id: 3, name: 'CRM', text: 'CRM·客户管理' },
  { id: 4, name: 'OA', text: 'OA·办公协同' },
  { id: 5, name: 'HR', text: 'HR·人事管理' },
]

/** A kind of record that a memo can be linked to. */
export interface MemoLinkKind {
  moduleid: number
  /** Stored links name their kind so. */
  typeName: string
  icon: GlyphName
  url: string
  moduletablename: string
  viewurl: string
  /**
   * Tasks and directives have the same `url`, table and page, so besides the name and the icon
   * this is what tells them apart.
   */
  modular?: 'task' | 'directive'
}
type Kind = [
  typeName: string,
  icon: GlyphName,
  list: string,
  table: string,
  view: string,
  modular?: 'task' | 'directive',
]
/**
 * A group's position gives its module id, so the groups must stay in the order of ids 1 to 5. A
 * group put in the middle would shift the ids of those after it.
 */
const kinds: Kind[][] = [
  [
    ['收入管理', 'iconshouruguanli', 'FS/IncomeDaily', 'FSIncomeAndPay', 'fs/incomedaily/views/views'],
    ['支出管理', 'iconzhichuguanli', 'FS/PayDaily', 'FSIncomeAndPay', 'fs/paydaily/views/views'],
    ['账户转账', 'iconzhnaghuzhuanzhang', 'FS/BillTransfer', 'FSBillTransfer', 'fs/billtransfer/views/views'],
    ['客户应收', 'iconkehuyingshou', 'FS/Receivable', 'FSReceivable', 'fs/receivable/details/details'],
    ['供应商应付', 'icongongyingshangyingfu', 'FS/Payable', 'FSPayable', 'fs/payable/details/details'],
  ],
  [
    ['销售单', 'iconxiaoshoudan', 'PSI/Sales', 'Sales', 'psi/sales/views/views'],
    ['销售退货单', 'icontuihuodan', 'PSI/SalesReturn', 'SalesReturn', 'psi/salesReturn/views/views'],
    ['进货单', 'iconjinhuodan', 'PSI/Stock', 'Stock', 'psi/stock/views/views'],
    ['进货退货单', 'icontuihuodan', 'PSI/StockReturn', 'StockReturn', 'psi/stockReturn/views/views'],
  ],
  [
    ['客户', 'iconkehu', 'CRM/Customer', 'Customer', 'crm/customer/views/views'],
    ['联系人', 'iconlianxiren', 'CRM/Contacts', 'Contacts', 'crm/contacts/views/views'],
    ['线索', 'iconxiansuo', 'CRM/Clue', 'Clue', 'crm/clue/views/views'],
    ['商机', 'iconshangji', 'CRM/opportunity', 'Opportunity', 'crm/opportunity/views/views'],
    ['合同', 'iconhetong', 'CRM/contract', 'Contract', 'crm/contract/views/views'],
  ],
  [
    ['任务', 'iconrenwu1', 'OA', 'OfficeAuto', 'oa/detail/detail', 'task'],
    ['指令', 'iconzhiling', 'OA', 'OfficeAuto', 'oa/detail/detail', 'directive'],
  ],
  [['员工', 'iconrenwu', 'HR/Staff', 'Staff', 'hr/staff/views/views']],
]
/**
 * "客户" is in the third group, so `i` is 2 and `moduleid` is 3. Its `url` becomes
 * "/api/CRM/Customer/list" and its `viewurl` "/pages/crm/customer/views/views".
 */
export const memoLinkKinds: MemoLinkKind[] = kinds.flatMap((ofModule, i) =>
  ofModule.map(([typeName, icon, list, moduletablename, view, modular]) => ({
    moduleid: i + 1,
    typeName,
    icon,
    url: `/api/${list}/list`,
    moduletablename,
    viewurl: `/pages/${view}`,
    modular,
  })),
)

/** The facts about a linked record. Each module has other ones. */
export interface LinkedInfo {
  number?: string
  name?: string
  remarks?: string
  createddatetime?: string
  servicedate?: string
  departmentname?: string
  positionname?: string
  levelname?: string
  customername?: string
  followstatusname?: string
  suppliername?: string
  relationname?: string
  tel?: string
  mobile?: string
  stagename?: string
}
export interface MemoRelation {
  moduleid: number
  moduletablename: string
  moduletablenamechn: string
  moduletableid: number
  memorandumid: number
  /** Undefined if the record has been deleted. */
  info?: LinkedInfo | null
}
/** The address of a linked record's page. Undefined for an unknown kind. */
export function recordPage(typeName: string, id: number) {
  // The name has to be unique across the modules, because the first match wins. The table wouldn't
  // do as a key: income and expenses share "FSIncomeAndPay".
  const kind = memoLinkKinds.find((known) => known.typeName === typeName)
  return kind && uri`${kind.viewurl}?id=${id}`
}
export const moduleName = (moduleid: number) => linkModules.find(({ id }) => id === moduleid)?.name

const none = '- -'
/** A record's name, and the text below it. */
export function linkedTexts(
  moduleid: number,
  row: LinkedInfo,
): [first: string | undefined, ...notes: (string | undefined)[]] {
  // The fallbacks use `||`, so an empty text is passed over like a missing one.
  switch (moduleid) {
    case 3:
      return [
        row.name,
        row.levelname || row.customername || row.followstatusname || none,
        row.tel || row.mobile || row.stagename,
      ]
    case 4:
      return [row.remarks, row.createddatetime]
    case 5:
      return [row.name, `${row.departmentname || none} / ${row.positionname || none}`]
    // Modules 1 and 2 come here, and so does an unknown id.
    default:
      return [row.number, row.customername || row.suppliername || row.relationname || none, row.servicedate]
  }
}
