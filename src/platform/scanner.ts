import { toast } from './dialogs'
import { told } from './told'

/** The text of a QR code that the user holds before the camera; undefined when the user gave up. */
export async function scanCode(): Promise<string | undefined> {
  if (!told()) toast('请在手机应用中扫码')
  return told()?.scan
}
