import { checkPermission } from '@/util/session/permission'

/** Customers owe the firm, and the firm owes suppliers. */
export type Side = 'customer' | 'supplier'

export const sides = {
  customer: { noun: '客户', idKey: 'CustomerId', nameKey: 'customername' },
  supplier: { noun: '供应商', idKey: 'SupplierId', nameKey: 'suppliername' },
} as const

/** The "+" of a partner's chooser, for those who may make one. */
export const addButton = (side: Side) => (checkPermission(`记账.${sides[side].noun}.新建`) ? side : undefined)
