/*
 * Gives each form its own empty opinion, and comments their address and rules.
 */
import type { FormRule } from '@/util/form'

/** What every decision and comment holds. */
export const newOpinion = () => ({ Remarks: '', Files: '' })

export const commentUrl = '/api/apv/approval/Comment'
export const commentRules: FormRule[] = [
  ['Remarks', 'notnull', '请填写评论内容'],
  ['Remarks', 'string', '评论内容应为500个字符', '1,500'],
]
