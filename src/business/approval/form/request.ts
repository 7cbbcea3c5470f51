import type { FormRule } from '@/util/form'
import { useSave } from '@/composables/useSave'

/** The people who decide a request, and those who get a copy. Ids are joined by ",". */
export interface Routing {
  Approver: number
  /** Left out if the service doesn't want the name. */
  ApproverName?: string
  SendRangeStaff: string
  SendRangeDepartment: string
}

/** The fields that every new request has, besides the applicant and its own. */
export const commonFields = () => ({
  Approver: 0,
  ApproverName: '',
  Remarks: '',
  SendRangeStaff: '',
  SendRangeDepartment: '',
  Files: '',
})

/** The rules of a request: its own, between those that all requests have. */
export const requestRules = (own: FormRule[]): FormRule[] => [
  ['ApplyId', 'chosen', '请选择申请人'],
  ...own,
  ['Remarks', 'notnull', '请填写情况说明'],
  ['Approver', 'chosen', '请选择审批人'],
]

export const approversUrl = '/api/apv/Approval/ApproverPerson'
/** The call for the people who may decide. `ApvType` is the type's name, but for a payroll its number. */
export interface ApproverQuery {
  ApplyId: number
  ApvType: string | number
  oneself?: boolean
}

/** Sends a new request, or a decision. */
export const useSubmit = <Body extends object>(
  url: string,
  body: () => Body,
  rules?: (body: Body) => FormRule<keyof Body>[],
) => useSave({ url, body, rules, done: '提交成功' })
