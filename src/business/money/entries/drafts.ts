import { ajaxawait, getRecord } from '@/util/request'
import type { AccountLine } from '@/business/document/accounts'
import { expense, income, type EntryKind, type EntryRecord, type SubjectLine } from './entries'
import { maySettle } from './entryForm'

/** The content of a draft. Fields that the user hasn't filled in are missing. */
interface Content extends Omit<EntryRecord, 'detail' | 'accounts'> {
  /** True for an expense. */
  accounttype?: boolean
  detail?: SubjectLine[] | null
  accounts?: (AccountLine & { account?: { name: string } | null })[] | null
  totalamount: number
  payamount: number
  createpersonname: string
  createddatetime: string
}
export interface DraftRow {
  id: number
  data: Content
}
export const kindOf = ({ accounttype }: Pick<Content, 'accounttype'>) => (accounttype ? expense : income)

export async function readDraft(id: string) {
  const url = '/api/fs/DraftBox/Get'
  const content = await getRecord<Content>(url, { Id: id })
  return {
    ...content,
    kind: kindOf(content),
    id: Number(id),
    servicedate: (content.servicedate ?? '').slice(0, 10),
    // if a line has no subject, its stored name may be a placeholder
    detail: (content.detail ?? []).map((line) => ({ ...line, projectname: line.projectid ? line.projectname : '' })),
    accounts: (content.accounts ?? []).map((line) => ({ ...line, accountname: line.account?.name ?? '' })),
  }
}

/** Returns false if the user cancels. */
export async function publish(draft: EntryRecord & { kind: EntryKind }) {
  if (!(await maySettle(draft.kind, draft))) return false
  await ajaxawait({ url: '/api/fs/DraftBox/Send', method: 'get', data: { Id: draft.id }, stores: true })
}
export const publishQuestion = '是否发布该挂单数据？'
