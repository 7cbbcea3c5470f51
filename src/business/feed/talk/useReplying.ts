import { reactive, ref } from 'vue'
import { toast } from '@/platform/dialogs'
import { ajaxawait } from '@/util/request'
import type { Reply } from '@/components/fields/ReplyBox.vue'
import type { Forum, Post, PostReply } from './post'
import { actionFields, newComment, type ReplyAction } from './replying'

/** Writes and sends a reply to a post. */
export function useReplying(forum: Forum, post: () => Post, onSent: (postChanged: boolean) => unknown) {
  const box = reactive({ open: false, begun: false, action: 'reply' as ReplyAction, ReplyId: 0, hint: '请输入回复...' })
  const comment = ref(newComment())

  function showReply(action: ReplyAction, answered?: PostReply) {
    box.open = true
    box.action = action === 'confirm' && !forum.confirms ? 'reply' : action
    if (box.begun && action === 'reply' && !answered) return // the entry field goes on with the answer that was begun
    box.ReplyId = answered?.id ?? 0
    box.hint = answered ? `回复@${answered.createpersonname ?? ''}：` : '请输入回复...'
  }
  async function send(reply: Reply) {
    const { action, ReplyId } = box
    const data = { Id: post().id, ReplyId, ...reply, ...actionFields(action, post(), comment.value) }
    await ajaxawait({ url: forum.replyUrl, data, stores: true })
    toast('回复成功', 'success')
    if (action === 'comment') comment.value = newComment() // one that was only begun keeps its choices
    onSent(action !== 'reply')
  }
  return { box, comment, showReply, send }
}
