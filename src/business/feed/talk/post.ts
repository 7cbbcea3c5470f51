import type { StoredFile } from '@/util/files/file'
import { idList, type Ids } from '@/util/ids'
import { account } from '@/util/session/account'

/** The fields that items, ballots and replies have in common. */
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
  /** The score, or 0 if there is none yet. */
  score: number
}
/** An item or a ballot. The optional fields decide whether a reply may confirm or score it. */
export interface Post extends Written {
  modular?: string
  state?: number
  allowcomment?: boolean
  /** Only for directives. It may name several people. */
  executorid?: Ids
  /** Only for tasks. */
  executor?: TaskExecutor[] | null
}
export interface PostReply extends Written {
  remarks: string
  /** The author of the reply that it answers, or 0 if it answers the post itself. */
  coverreplypersonid: number
  coverreplypersonname: string
  isdelete: boolean
  allowdelete: boolean
  praisestaffid: Ids
  /** Only for replies to a ballot. */
  praisecur?: boolean
}

/** What differs between the replies to items and those to ballots. */
export interface Forum {
  readReplies: (id: number) => Promise<PostReply[]>
  replyUrl: string
  /** A reply can confirm that work is done. */
  confirms: boolean
  /** When the scores are opened, the first one is chosen. */
  presetsScore: boolean
  deleteReply: (id: number) => Promise<unknown>
  /** Shown instead of a deleted reply's text. */
  deletedText?: string
  isPraised: (reply: PostReply) => boolean
  /** Likes a reply or takes that back, and writes the new state into it. */
  togglePraise: (reply: PostReply) => Promise<void>
  presetRemindUrl: string
  customRemindPage: string
}

export const deletedText = '该回复已被删除'

export const includesMe = (ids?: Ids | null) => idList(ids).includes(account.id)

/** The content of an answer, which is the answer itself or its field `data`. */
export const dataOf = <T>(answer: T | { data: T | null } | null) =>
  (answer && typeof answer === 'object' && 'data' in answer ? answer.data : answer) as T | null
