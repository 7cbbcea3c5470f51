import { orEmpty } from '@/util/empty'
import type { Ids } from '@/util/ids'
import { ajaxawait, getQuietly, getRecord, unwrap } from '@/util/request'
import type { Modular } from '../kinds'
import { includesMe, type Forum, type Post, type PostReply } from '../talk/post'

export interface ReceiptCounts {
  /** The user's receipt. 0: not needed; 1: given; 2: not given yet. */
  receiptstate: number
  receiptcount: number
  alreadyreceiptcount: number
}
export interface FeedItem extends Post, ReceiptCounts {
  modular: Modular
  /** The service's name of the kind. */
  type: string
  title: string
  remarks: string
  summary: string
  plan: string
  /** The people it was sent to: in short ("无" for nobody), and with all names. */
  sendrangestr: string
  sendrangename: string
  remindlasttime: string
  remindtimestr: string
  statestr: string
  executorstr: string
  executorcount: number
  finishcount: number
  endtime: string
  /** For a directive, when it was done. For a schedule, its time. */
  finishtime: string
  /** Only for reports. The score is 0 until somebody has commented. */
  score: number
  date: string
  reporttype: string
  markpeople: string
  allowdelete: boolean
  allowcancel: boolean
  /** Only for tasks. 1: the user may cancel it; 2: the user may refuse it. */
  cancelstate: number
  praisestaffid: Ids
  followstaffid: Ids
  collectionstaffid: Ids
  replyid?: number
  /** The memo that a schedule was made from, or 0. */
  memorandumid: number
  currentstaffid: number
}
export interface Receipts extends ReceiptCounts {
  rows: { createpersonid: number; createpersonname: string; isfinish: boolean; updatedatetime: string }[]
}

const emptyTexts: Partial<FeedItem> = {
  ...{ type: '', createpersonname: '', title: '', remarks: '', summary: '', plan: '', sendrangestr: '' },
  ...{ sendrangename: '', remindtimestr: '', statestr: '', executorstr: '', endtime: '', finishtime: '' },
  ...{ date: '', reporttype: '', markpeople: '', praisestaffid: '' },
}
/** Fills in the texts that the service has left empty. */
export const complete = (item: FeedItem) => Object.assign(item, orEmpty(item, emptyTexts))
export const readItem = async (id: number | string) => complete(await getRecord<FeedItem>('/api/oa/get', { id }))

const cut = (text: string) => (text.length > 100 ? `${text.slice(0, 100)}...` : text)
/** Shortens the texts of an item for a list. */
export function shorten(row: FeedItem) {
  const { remarks, summary, plan } = complete(row)
  Object.assign(row, { remarks: cut(remarks), summary: cut(summary), plan: cut(plan) })
}

export const detailPage = '/pages/oa/detail/detail'

const receiptsOf = (answer: Receipts) => orEmpty(unwrap(answer), { rows: [] })
export const readReceipts = async (Id: number) => receiptsOf(await getQuietly('/api/oa/Receipt', { r: false, Id }))
/** Gives the user's receipt, and writes the new state and counts into the item. */
export async function giveReceipt(item: FeedItem) {
  const receipts = receiptsOf(
    await ajaxawait({ url: '/api/oa/Receipt', method: 'get', data: { r: true, Id: item.id } }),
  )
  const { receiptstate, receiptcount, alreadyreceiptcount } = receipts
  Object.assign(item, { receiptstate, receiptcount, alreadyreceiptcount })
  return receipts
}

export async function togglePraise(url: string, text: FeedItem | PostReply) {
  const data = { id: text.id, Praise: !includesMe(text.praisestaffid) }
  const answer = unwrap(await ajaxawait<{ count: number; praisestaffid: Ids | null }>({ url, method: 'get', data }))
  text.praisecount = answer.count
  text.praisestaffid = answer.praisestaffid ?? ''
}

export const feedForum: Forum = {
  readReplies: async (id) =>
    (await getQuietly<{ rows: PostReply[] | null } | null>('/api/oa/GetReply', { id }))?.rows ?? [],
  replyUrl: '/api/oa/reply',
  confirms: true,
  presetsScore: true,
  deleteReply: (ids) => ajaxawait({ url: '/api/oa/deletereply', method: 'get', data: { ids } }),
  isPraised: ({ praisestaffid }) => includesMe(praisestaffid),
  togglePraise: (reply) => togglePraise('/api/oa/PraiseReply', reply),
  presetRemindUrl: '/api/oa/remind',
  customRemindPage: '/pages/oa/customremind/customremind',
}
