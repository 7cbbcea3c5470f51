import { closePage, usePage } from '@/platform/pages'
import { toast } from '@/platform/dialogs'

/** Leaves this page, not whichever is on top by then. Awaited, it keeps a lock until the page has gone. */
export function useLeave() {
  const page = usePage()
  return async (text?: string, delay = text ? 500 : 0) => {
    if (text) toast(text, 'success')
    await new Promise((later) => setTimeout(later, delay))
    await closePage(page)
  }
}
