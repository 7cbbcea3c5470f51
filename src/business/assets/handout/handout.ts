import dayjs from 'dayjs'
import type { AssetBill } from '../kinds'
import type { AssetLine } from '../lines'

/** An issue or a lending, as it is read. */
export interface Handout extends AssetBill {
  number: string
  /** When the assets came back; empty until then. */
  recoverdate: string
  details: AssetLine[] | null
}
export interface Issue extends Handout {
  useid: number
  usename: string
  usedate: string
  brokerageid: number
  brokeragename: string
  assetareaid: number
  assetareaname: string
  /** Who recorded the return. */
  handler: string
}
export interface Lending extends Handout {
  borrowid: number
  borrowname: string
  borrowdate: string
  predictrecoverdate: string
}

/** The day of a stored time, as the form sends it back. */
export const dayOf = (time: string | null) => (time ? dayjs(time).format('YYYY-MM-DD') : '')
