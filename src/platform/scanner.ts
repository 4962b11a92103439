import { isInstalled } from './host'
import { requestPermission } from './permissions'

export type CodeKind = 'qrCode' | 'barCode'
export type ScanOptions = { scanType?: CodeKind[]; autoZoom?: boolean }
export type ScanResult = { result: string; scanType: string }

/** Reads a code with the camera. Fails when the person cancels or refuses the camera. */
export async function scanCode({ scanType = ['qrCode'], autoZoom = false }: ScanOptions = {}): Promise<ScanResult> {
  if ((await requestPermission('camera')) === 'denied') throw new Error('scanCode:fail auth deny')
  if (!isInstalled) return (await import('./stand-in/scanner')).scan(scanType)
  const { QuvanoPhone } = await import('./native')
  return QuvanoPhone.scan({ scanType, autoZoom })
}
