import { closePage, useOnTop, usePage } from '@/platform/pages'
import { toast } from '@/platform/dialogs'
import { pause } from '@/util/pause'

/**
 * Leaves this page, not whichever is on top by then. Await it inside an action, so that the action stays locked until
 * the page has gone. `leave.stayed()` tells whether the page is still on top.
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
