import type { StoredFile } from '@/util/files/file'
import { idList, type Ids } from '@/util/ids'
import { account } from '@/util/session/account'

/** What an item of the feed, a ballot and a reply have in common. */
export interface Written {
  id: number
  createpersonid: number
  createpersonname: string
  /** The stored path of the author's picture. */
  face: string
  createddatetime: string
  files: StoredFile[] | null
  praisecount: number
}
export interface TaskExecutor {
  createpersonid: number
  createpersonname: string
  isfinish: boolean
  iscancel: boolean
  /** 0 until the work is scored. */
  score: number
}
/** An item or a ballot, with what decides whether a reply may confirm or score it. */
export interface Post extends Written {
  modular?: string
  state?: number
  allowcomment?: boolean
  /** A directive's. */
  executorid?: number
  /** A task's. */
  executor?: TaskExecutor[] | null
}
export interface PostReply extends Written {
  remarks: string
  /** The colleague whose reply it answers; 0 for a reply to the post itself. */
  coverreplypersonid: number
  coverreplypersonname: string
  isdelete: boolean
  allowdelete: boolean
  praisestaffid: Ids
  /** Of a ballot's reply only. */
  praisecur?: boolean
}

/** The calls by which the talk about items and the talk about ballots differ. */
export interface Forum {
  readReplies: (id: number) => Promise<PostReply[]>
  replyUrl: string
  /** A reply can confirm that work is done. */
  confirms: boolean
  /** Opening the scores chooses the first. */
  presetsScore: boolean
  deleteReply: (id: number) => Promise<unknown>
  /** In place of a deleted reply's own text. */
  deletedText?: string
  isPraised: (reply: PostReply) => boolean
  /** Praises it or takes that back, and writes the answer into it. */
  togglePraise: (reply: PostReply) => Promise<void>
  presetRemindUrl: string
  customRemindPage: string
}

export const deletedText = '该回复已被删除'

export const includesMe = (ids?: Ids | null) => idList(ids).includes(account.id)

/** A text or a list that is the whole answer, or stands under `data`. */
export const dataOf = <T>(answer: T | { data: T | null } | null) =>
  (answer && typeof answer === 'object' && 'data' in answer ? answer.data : answer) as T | null
