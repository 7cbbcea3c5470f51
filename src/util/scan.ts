import { toast, underCover } from '@/platform/dialogs'
import { openPage, topPage } from '@/platform/pages'
import { scanCode } from '@/platform/scanner'
import { aloud, getRecord } from './request'

/** A login on a computer that waits until the user allows it here. */
export interface WaitingLogin {
  id: number
  qrcodeexist?: boolean
}

/** The service's login codes end with this. */
const mark = 'nvl'

/** Scans the code of a waiting login, and opens the page to allow it. */
export async function scancode() {
  const text = await scanCode()
  if (text === undefined) return
  if (text.length <= mark.length || !text.endsWith(mark)) return toast('二维码错误。')
  const page = topPage.value
  const id = text.slice(0, -mark.length)
  const login = await aloud(underCover(getRecord<WaitingLogin>('/api/account/ScanCodeRemind', { id })))
  if (!login || topPage.value !== page) return // the user has gone on
  // the login is handed over as a record, which a link can't do: nobody may allow a login without a scan
  if (login.qrcodeexist) await openPage('/pages/sys/scan/scan', { login })
  else toast('二维码已失效。')
}
