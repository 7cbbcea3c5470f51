/*
 * Holds the starting values of a warehouse form, the call that reads a stored warehouse, and the
 * body that creates one.
 */
import { getRecord } from '@/util/request'

export const newWarehouse = () => ({ name: '', sort: 0 as number | string, isuse: true, isdefault: false, remarks: '' })
export type WarehouseFields = ReturnType<typeof newWarehouse>
export interface Warehouse extends WarehouseFields {
  id: number
}
export const readWarehouse = (Id: number | string) => getRecord<Warehouse>('/api/Psi/Warehouse/views', { Id })

/**
 * Renames the form's fields one by one; a field added to `newWarehouse` must be added here too.
 */
export const warehouseCreateBody = (form: WarehouseFields) => ({
  Name: form.name,
  Remarks: form.remarks,
  Sort: form.sort,
  IsUse: form.isuse,
  IsDefault: form.isdefault,
})
