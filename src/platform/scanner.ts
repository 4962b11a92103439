import { isPlayed } from './host'
import { requestPermission } from './permissions'
import { pluginFor } from './unavailable'

export type CodeKind = 'qrCode' | 'barCode'
export type ScanOptions = { scanType?: CodeKind[]; autoZoom?: boolean }
export type ScanResult = { result: string; scanType: string }

/** Reads a code with the camera. Fails when the person cancels or refuses the camera. */
export async function scanCode({ scanType = ['qrCode'], autoZoom = false }: ScanOptions = {}): Promise<ScanResult> {
  const { scan } = isPlayed ? await import('./stand-in/scanner') : (await pluginFor('scanner')).QuvanoPhone
  if ((await requestPermission('camera')) === 'denied') throw new Error('No permission for the camera')
  return scan({ scanType, autoZoom })
}
