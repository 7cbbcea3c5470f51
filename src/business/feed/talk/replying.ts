import { idList } from '@/util/ids'
import type { Post } from './post'

/** Whether the user has a task or a directive here that can be confirmed as done. */
export function allowconfirm({ modular, executor, executorid, state }: Post, me: number) {
  if (modular === 'directive') return idList(executorid).includes(me) && state === 0
  return modular === 'task' && !!executor?.some((one) => one.createpersonid === me && !one.isfinish && !one.iscancel)
}

export const allowcomment = ({ modular = '', allowcomment }: Post) =>
  !!allowcomment && ['report', 'task', 'directive'].includes(modular)

/** The executors of a task whose work is done and not yet scored. */
export const executeList = ({ executor }: Post) =>
  (executor ?? [])
    .filter(({ isfinish, score }) => isfinish && !score)
    .map(({ createpersonid, createpersonname }) => ({ id: createpersonid, name: createpersonname }))

export const newComment = () => ({ Score: 0, executors: '', SendRangeStaff: '', SendRangeDepartment: '' })
export type Comment = ReturnType<typeof newComment>
export type ReplyAction = 'reply' | 'confirm' | 'comment'

export const splitIds = (ids: string) => ids.split(',').filter(Boolean)

/** The executors whose work the comment scores. Who has been scored since they were chosen is left out. */
export const scoredBy = ({ executors }: Comment, post: Post) =>
  executeList(post).filter(({ id }) => splitIds(executors).includes(String(id)))

/** The further fields of a reply that also confirms or comments. */
export function actionFields(action: ReplyAction, post: Post, comment: Comment) {
  if (action === 'reply') return {}
  if (action === 'confirm') return { ActionType: 8 }
  return {
    ActionType: 11,
    Score: comment.Score,
    SendRangeStaff: comment.SendRangeStaff,
    SendRangeDepartment: comment.SendRangeDepartment,
    StaffId: post.modular === 'task' ? scoredBy(comment, post).map(({ id }) => String(id)) : undefined,
  }
}
