/** Customers owe money to the enterprise, and it owes money to suppliers. */
export type Side = 'customer' | 'supplier'

export const sides = {
  customer: { noun: '客户', idKey: 'CustomerId', nameKey: 'customername' },
  supplier: { noun: '供应商', idKey: 'SupplierId', nameKey: 'suppliername' },
} as const
