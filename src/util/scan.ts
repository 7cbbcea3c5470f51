import { toast } from '@/platform/dialogs'
import { openPage } from '@/platform/pages'
import { scanCode } from '@/platform/scanner'
import { ajaxawait } from './request'

/** The ending of the service's own login codes. */
const mark = 'nvl'

/** Scans the code that a login elsewhere shows, and opens the page that allows it. */
export async function scancode() {
  const text = await scanCode()
  if (text === undefined) return
  if (text.length <= mark.length || !text.endsWith(mark)) return toast('二维码错误。')
  const login = await ajaxawait<{ qrcodeexist?: boolean; id: number }>({
    url: '/api/account/ScanCodeRemind',
    method: 'get',
    data: { id: text.slice(0, -mark.length) },
    isload: true,
  })
  if (login.qrcodeexist) await openPage('/pages/sys/scan/scan', { id: login.id })
  else toast('二维码已失效。')
}
