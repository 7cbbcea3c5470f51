import { checkPermission } from '@/util/session/permission'

/** Customers owe money to the enterprise, and it owes money to suppliers. */
export type Side = 'customer' | 'supplier'

export const sides = {
  customer: { noun: '客户', idKey: 'CustomerId', nameKey: 'customername' },
  supplier: { noun: '供应商', idKey: 'SupplierId', nameKey: 'suppliername' },
} as const

/** Shows "+" in the chooser if the user may create such a partner. */
export const addButton = (side: Side) => (checkPermission(`记账.${sides[side].noun}.新建`) ? side : undefined)
