import { reviews, type Call } from '@/business/document/families'
import type { Family } from '@/business/document/reviewed'
import type { TradeDocument } from './records'

/** How a form is used, and its wording. */
export interface Way {
  title: string
  operation: '新建' | '编辑'
  /** The address that the body is sent to. */
  url: string
  button: '结算' | '保存'
  colon: ':' | '：'
  warehouseHint: string
  /** The foot shows the rest that is left to pay. */
  arrears?: boolean
  /** Written after a line's quantity. Otherwise it is the unit. */
  counter?: '件'
  /** The form is made from a contract. Then the customer and the goods can't be changed. */
  fromContract?: boolean
}

/** The differences between sales, purchases and their returns. */
export interface TradeKind extends Family<TradeDocument> {
  key: 'sales' | 'salesReturn' | 'stock' | 'stockReturn'
  name: string
  /** The title of the page that shows it. */
  heading: string
  isSale: boolean
  api: string
  /** The service proposes a number for this kind. */
  numberKind: string
  /** The word for what was paid. */
  paid: '实收' | '实付' | '实退'
  /** The call that the edit page reads with, if it isn't the usual one. */
  readForEdit?: Call
  /** The call that reviews a new document, if it isn't the usual one. */
  examineNew?: Call
  create: Way
  edit: Way
  /** Only for returns: the orders that they can belong to. */
  source?: {
    name: string
    list: string
    read: string
    /** The word for what was paid on the order. */
    paid: '实收' | '实付'
    unpaid: '未收退款' | '未付退款'
  }
}
export type ReturnKind = TradeKind & Required<Pick<TradeKind, 'source'>>

const creating = { operation: '新建', button: '结算', colon: ':', warehouseHint: '请选择仓库' } as const
const editing = { ...creating, operation: '编辑', button: '保存' } as const

export const sales: TradeKind = {
  ...reviews['psi/sales'],
  key: 'sales',
  name: '销售单',
  heading: '商品销售单',
  isSale: true,
  api: '/api/psi/Sales',
  numberKind: '销售单',
  paid: '实收',
  read: { url: '/api/PSI/Sales/GetSalesData', id: 'id', method: 'get' },
  readForEdit: { url: '/api/psi/sales/GetSalesData', id: 'Id', method: 'get' },
  examineNew: { url: '/api/psi/Sales/Examine', id: 'Ids' },
  create: { ...creating, title: '创建销售单', url: '/api/psi/Sales/create', arrears: true },
  edit: { ...editing, title: '编辑销售单', url: '/api/psi/Sales/Edit', arrears: true },
}
export const salesReturn: ReturnKind = {
  ...reviews['psi/salesReturn'],
  key: 'salesReturn',
  name: '销售退货',
  heading: '销售退货单',
  isSale: true,
  api: '/api/psi/SalesReturn',
  numberKind: '销售退货单',
  paid: '实退',
  read: { url: '/api/PSI/SalesReturn/GetSalresReturn', id: 'Id', method: 'get' },
  create: { ...creating, title: '新建销售退货', url: '/api/psi/SalesReturn/create' },
  edit: {
    ...editing,
    title: '编辑销售退货',
    url: '/api/psi/SalesReturn/Edit',
    colon: '：',
    warehouseHint: '请选择进货仓库',
  },
  source: {
    name: '销售单',
    list: '/api/PSI/Sales/list',
    read: '/api/psi/SalesReturn/GetRelationSales',
    paid: '实收',
    unpaid: '未收退款',
  },
}
export const purchase: TradeKind = {
  ...reviews['psi/stock'],
  key: 'stock',
  name: '进货单',
  heading: '商品进货单',
  isSale: false,
  api: '/api/psi/Stock',
  numberKind: '进货单',
  paid: '实付',
  read: { url: '/api/PSI/Stock/Views', id: 'Id', method: 'get' },
  create: { ...creating, title: '新建进货单', url: '/api/psi/Stock/Create', arrears: true },
  edit: {
    ...editing,
    title: '编辑进货单',
    url: '/api/psi/Stock/Edit',
    colon: '：',
    warehouseHint: '请选择进货仓库',
    counter: '件',
  },
}
export const purchaseReturn: ReturnKind = {
  ...reviews['psi/stockReturn'],
  key: 'stockReturn',
  name: '进货退货',
  heading: '进货退货单',
  isSale: false,
  api: '/api/psi/StockReturn',
  numberKind: '进货退货单',
  paid: '实退',
  read: { url: '/api/PSI/StockReturn/Views', id: 'Id', method: 'get' },
  create: { ...creating, title: '新建进货退货', url: '/api/psi/StockReturn/create' },
  edit: { ...editing, title: '编辑进货退货', url: '/api/psi/StockReturn/Edit', button: '结算', counter: '件' },
  source: {
    name: '进货单',
    list: '/api/PSI/Stock/list',
    read: '/api/psi/StockReturn/GetStockData',
    paid: '实付',
    unpaid: '未付退款',
  },
}
