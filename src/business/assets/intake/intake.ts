import type { AccountLine } from '@/business/document/accounts'
import type { Maintenance } from '../frame/maintenance'
import type { AssetBill } from '../kinds'

/** An intake record as it is read. Once reviewed, it is a batch of assets. */
export interface Inbound extends AssetBill, Maintenance {
  assetmodelid: number
  assetmodelname: string
  assetcategoryname: string
  specification: string
  unitname: string
  modelpic: string
  ballot: string
  batchnumber: string
  buydate: string
  source: string
  amount: number
  quantity: number
  totalamount: number
  assetareaid: number
  assetareaname: string
  accounts: AccountLine[] | null
  /** What was done with the batch since. */
  handles: { handlestaffname: string; handledate: string; source: string; remarks: string }[] | null
}

/** What the head of a form or a view shows of the model. */
export interface Model {
  name: string
  categoryname?: string
  specification?: string
  unitname?: string
  modelpic?: string
}
export const modelOf = ({ assetmodelname, assetcategoryname, specification, unitname, modelpic }: Inbound): Model => ({
  name: assetmodelname ?? '',
  categoryname: assetcategoryname,
  specification,
  unitname,
  modelpic,
})
