import { closePage, useOnTop, usePage } from '@/platform/pages'
import { toast } from '@/platform/dialogs'
import { pause } from '@/util/pause'

/** Leaves this page, not whichever is on top by then. Awaited, it keeps a lock until the page has gone. */
export function useLeave() {
  const page = usePage()
  const leave = async (text?: string, delay = text ? 500 : 0) => {
    if (text) toast(text, 'success')
    await pause(delay)
    await closePage(page)
  }
  return Object.assign(leave, { stayed: useOnTop() })
}
