import { closePage, topPage, usePage } from '@/platform/pages'
import { toast } from '@/platform/dialogs'

/** Leaves this page, not whichever is on top by then. Awaited, it keeps a lock until the page has gone. */
export function useLeave() {
  const page = usePage()
  const leave = async (text?: string, delay = text ? 500 : 0) => {
    if (text) toast(text, 'success')
    await new Promise((later) => setTimeout(later, delay))
    await closePage(page)
  }
  /** False for who has gone elsewhere during a slow answer: this page asks them nothing more. */
  const stayed = () => topPage.value === page
  return Object.assign(leave, { stayed })
}
