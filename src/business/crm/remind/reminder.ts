export interface CrmReminder {
  id: number
  remarks: string
  remindtime: string
  iscomplete: boolean
  remindpeople: { staffid: number; staffname: string }[] | null
}

/** `type` names the record's kind as its opener spelt it; it comes from an address, so it stays one word of the path. */
export const kindPath = (type: string) => `/api/crm/${type.replace(/\W/g, '')}`
