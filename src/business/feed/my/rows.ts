import type { StoredFile } from '@/util/files/file'
import { directory } from '@/util/people/directory'
import { account } from '@/util/session/account'
import { deletedText } from '../talk/post'

interface Doing {
  id?: number
  createpersonid: number
  createpersonname: string
  createddatetime: string
  remarks: string
  currentstaffid?: number
}
interface Answered {
  id: number
  createpersonid?: number
  createpersonname?: string
  typename?: string
  remarks?: string
}
export interface MyReply extends Doing {
  files: StoredFile[] | null
  isdelete?: boolean
  /** The reply that it answers. `createpersonid` is 0 if it answers the post itself. */
  coverreply?: { createpersonid: number; remarks: string; isdelete?: boolean } | null
  officeauto?: Answered | null
  vote?: Answered | null
  /** Only in the list of mentions. */
  title?: string
}
export interface MyPraise extends Doing {
  coverpraisepersonid: number
  coverpraisepersonname: string
  typename: string
  officeautoid?: number
  voteid?: number
}

const joined = (...parts: (string | undefined | null)[]) => parts.join('')
const meOr = (me: number | undefined, id: number | undefined, name?: string) => (id && id === me ? '我' : name)

/** The author of the quoted reply. The row carries only the id, so the directory gives the name. */
function quotedAuthor({ coverreply }: MyReply, me: number | undefined) {
  const id = coverreply?.createpersonid
  return meOr(me, id, directory.staff.find((person) => person.id === id)?.name ?? '同事')
}
const answersReply = ({ coverreply }: MyReply) => !!coverreply?.createpersonid

/** The text below a reply that says what it answers. Each list has its own wording. */
export const quotes = {
  /** The title already names the post. */
  mention: (row: MyReply) =>
    answersReply(row) ? joined('回复', quotedAuthor(row, account.id), '的回复 ', row.coverreply!.remarks) : '',
  feed(row: MyReply) {
    if (answersReply(row)) return joined('回复', quotedAuthor(row, account.id), '的回复：', row.coverreply!.remarks)
    if (!row.officeauto) return ''
    const { createpersonid, createpersonname, typename, remarks } = row.officeauto
    return joined('回复', meOr(account.id, createpersonid, createpersonname), '的', typename, '：', remarks)
  },
  ballot(row: MyReply) {
    const { coverreply, vote, currentstaffid: me } = row
    if (answersReply(row))
      return joined('回复', quotedAuthor(row, me), '的回复：', coverreply!.isdelete ? deletedText : coverreply!.remarks)
    return vote ? joined('回复', meOr(me, vote.createpersonid, vote.createpersonname), '的投票：', vote.remarks) : ''
  },
}

/** "我的任务", "陈静的回复" */
export const praisedThing = (row: MyPraise) =>
  joined(meOr(row.currentstaffid, row.coverpraisepersonid, row.coverpraisepersonname), '的', row.typename)
