import { uri } from '@/platform/uri'
import { getRecord } from '@/util/request'

export interface CrmReminder {
  id: number
  remarks: string
  remindtime: string
  iscomplete: boolean
  remindpeople: { staffid: number; staffname: string }[] | null
}

/**
 * The path of a kind's calls. `type` comes from the page's address, so everything but letters and digits is removed.
 */
export const kindPath = (type: string) => `/api/crm/${type.replace(/\W/g, '')}`

export const readReminder = (type: string, id: string) =>
  getRecord<CrmReminder>(uri`${kindPath(type)}/Remind/Views?Id=${id}`)
