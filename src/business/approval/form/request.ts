import type { FormRule } from '@/util/form'
import { useSave } from '@/composables/useSave'

/** Who decides a request, and who gets a copy of it. Ids are joined by ",". */
export interface Routing {
  Approver: number
  /** Absent where the service isn't told the name. */
  ApproverName?: string
  SendRangeStaff: string
  SendRangeDepartment: string
}

/** What every request holds beside its applicant and its own fields. */
export const commonFields = () => ({
  Approver: 0,
  ApproverName: '',
  Remarks: '',
  SendRangeStaff: '',
  SendRangeDepartment: '',
  Files: '',
})

/** A request's own rules, between those that all have. */
export const requestRules = (own: FormRule[]): FormRule[] => [
  ['ApplyId', 'chosen', '请选择申请人'],
  ...own,
  ['Remarks', 'notnull', '请填写情况说明'],
  ['Approver', 'chosen', '请选择审批人'],
]

export const approversUrl = '/api/apv/Approval/ApproverPerson'
/** Asks who may decide. `ApvType` is the type's name, for the payroll its number. */
export interface ApproverQuery {
  ApplyId: number
  ApvType: string | number
  oneself?: boolean
}

/** Posts a request or a decision. */
export const useSubmit = <Body extends object>(
  url: string,
  body: () => Body,
  rules?: (body: Body) => FormRule<keyof Body>[],
) => useSave({ url, body, rules, done: '提交成功' })
