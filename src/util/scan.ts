import { toast } from '@/platform/dialogs'
import { openPage } from '@/platform/pages'
import { scanCode } from '@/platform/scanner'
import { ajaxawait } from './request'

/** A login that waits elsewhere for this user to allow it. */
export interface WaitingLogin {
  id: number
  qrcodeexist?: boolean
}

/** The ending of the service's own login codes. */
const mark = 'nvl'

/** Scans the code that a login elsewhere shows, and opens the page that allows it. */
export async function scancode() {
  const text = await scanCode()
  if (text === undefined) return
  if (text.length <= mark.length || !text.endsWith(mark)) return toast('二维码错误。')
  const login = await ajaxawait<WaitingLogin>({
    url: '/api/account/ScanCodeRemind',
    method: 'get',
    data: { id: text.slice(0, -mark.length) },
    isload: true,
  })
  // in memory: a link must not stand for a scan
  if (login.qrcodeexist) await openPage('/pages/sys/scan/scan', { login })
  else toast('二维码已失效。')
}
