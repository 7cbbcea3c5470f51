import { getRecord } from '@/util/request'

export interface Warehouse {
  id: number
  name: string
  sort: number | string
  isuse: boolean
  isdefault: boolean
  remarks: string
}
export const readWarehouse = (Id: string) => getRecord<Warehouse>('/api/Psi/Warehouse/views', { Id })
