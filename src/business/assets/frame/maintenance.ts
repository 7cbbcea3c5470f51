import { today } from '@/util/date'

/** Who looks after a batch, and until when: an intake sets it, a change replaces it. As it is read. */
export interface Maintenance {
  supplierid: number
  suppliername: string
  contactname: string
  contactus: string
  wxdate: string
  wxremarks: string
}
export const newMaintenance = () => ({ SupplierId: 0, ContactName: '', ContactUs: '', WXDate: today(), WXRemarks: '' })
export type MaintenanceInput = ReturnType<typeof newMaintenance>

export const storedMaintenance = (stored: Maintenance): MaintenanceInput => ({
  SupplierId: stored.supplierid,
  ContactName: stored.contactname ?? '',
  ContactUs: stored.contactus ?? '',
  WXDate: stored.wxdate ?? '',
  WXRemarks: stored.wxremarks ?? '',
})
