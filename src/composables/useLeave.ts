import { closePage, useOnTop, usePage } from '@/platform/pages'
import { toast } from '@/platform/dialogs'
import { pause } from '@/util/pause'

/**
 * `await leave('保存成功')` shows the text and closes this page, even if another one has been opened over it. Call it inside
 * an action, so that the buttons stay locked until the page has gone. `leave.stayed()` tells whether the user is still on
 * this page.
 */
export function useLeave() {
  const page = usePage()
  const leave = async (text?: string, delay = text ? 500 : 0) => {
    if (text) toast(text, 'success')
    await pause(delay)
    await closePage(page)
  }
  return Object.assign(leave, { stayed: useOnTop() })
}
