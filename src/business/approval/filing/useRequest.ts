import { reactive, type Ref } from 'vue'
import { uri } from '@/platform/uri'
import { rowRules, type FormRule } from '@/util/form'
import { account } from '@/util/session/account'
import { commonFields, requestRules, useSubmit } from '../form/request'
import { lineName, typeName, type TypeCode } from '../types'

const newRequest = () => ({ ApplyId: account.id, ApplyName: account.name, ...commonFields() })
export type ApprovalRequest = ReturnType<typeof newRequest>

export interface Filing<Own = object> {
  /** The type's name. */
  type: string
  form: ApprovalRequest & Own
  submit: () => Promise<void>
  busy: Ref<boolean>
}

/** A new request of a type. Its form is the body that is posted. */
export function useRequest<Own extends object>(
  code: TypeCode,
  own: {
    fields: Own
    rules: (form: Own) => FormRule<keyof (ApprovalRequest & Own)>[]
    /** Further fields of the body. They are made at each submit. */
    more?: (form: Own) => object
  },
): Filing<Own> {
  const form = reactive({ ...newRequest(), ...own.fields }) as ApprovalRequest & Own
  const url = code === 'leave' ? '/api/apv/Leave/Create' : `/api/apv/${code}/create`
  const body = () => ({ ...form, ...own.more?.(form) })
  const { submit, busy } = useSubmit(url, body, () => requestRules(own.rules(form)))
  return { type: typeName(code), form, submit, busy }
}

/** A rule that always fails. It names no field: what it refuses is the request as a whole. */
export const refusal = (message: string): FormRule => ['', 'notnull', message]
/** Asks for the field, and then for a decimal number. */
export const amountRules = (key: string, missing: string, malformed: string): FormRule[] => [
  [key, 'notnull', missing],
  [key, 'Decimal', malformed],
]
/** The rules of all lines. Messages call them "明细", "明细1" …, whatever the headings are. */
export const lineRules = (lines: object[], rules: (index: number, line: string) => FormRule[]) =>
  rowRules(lines, lineName('明细'), rules)

/** The call for the enterprise's categories of a kind. These forms write its address in lower case. */
export const categories = (kind: number) => uri`/api/common/category/list?type=${kind}`
export const positions = categories(26)
