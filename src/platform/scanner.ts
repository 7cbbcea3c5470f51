import { onPhone } from './device'
import { toast } from './dialogs'
import { told } from './told'

export const noCamera = '无法使用相机，请在系统设置中允许'

/** Scans a QR code and gives its text. Undefined if the user cancels. */
export async function scanCode(): Promise<string | undefined> {
  if (onPhone) return scan()
  if (!told()) toast('请在手机应用中扫码')
  return told()?.scan
}

async function scan() {
  const scanner = await import('@capacitor/barcode-scanner')
  try {
    const { ScanResult } = await scanner.CapacitorBarcodeScanner.scanBarcode({
      hint: scanner.CapacitorBarcodeScannerTypeHint.QR_CODE,
      cameraDirection: scanner.CapacitorBarcodeScannerCameraDirection.BACK,
      scanInstructions: '将二维码放入框内，即可自动扫描',
      android: { scanningLibrary: scanner.CapacitorBarcodeScannerAndroidScanningLibrary.ZXING },
    })
    return ScanResult || undefined
  } catch (problem) {
    // no message if the user has closed the scanner
    if (!/cancel/i.test(String((problem as Error).message))) toast(noCamera)
  }
}
