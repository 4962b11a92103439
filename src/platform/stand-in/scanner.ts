import type { ScanOptions, ScanResult } from '../scanner'
import { ask, say } from './dialog'

export async function scan({ scanType: [kind] = [] }: ScanOptions): Promise<ScanResult> {
  const { choice, text } = await ask({
    title: say('掃碼', 'Scan a code'),
    input: say('碼的內容', 'What the code says'),
    choices: { scan: say('掃描', 'Scan'), cancel: say('取消', 'Cancel') },
    cancel: 'cancel',
  })
  if (choice === 'cancel') throw new Error('The person has cancelled')
  return { result: text, scanType: kind === 'barCode' ? 'CODE_128' : 'QR_CODE' }
}
