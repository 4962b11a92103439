import { randomInt } from 'node:crypto'
import { type PhoneNumber, isSamePhone } from '../passengers'
import { slice } from '../world'

type Sms = PhoneNumber & { code: string; time: number; isUsed: boolean }

const LIFE = 5 * 60_000
const KEPT = 50

/** What the phones in this world have received, newest first. */
export const smsList = slice<Sms[]>('sms', () => [])

export function sendCode({ phone, phoneAreaCode }: PhoneNumber) {
  const code = String(randomInt(10_000)).padStart(4, '0')
  const list = smsList()
  list.unshift({ phone, phoneAreaCode, code, time: Date.now(), isUsed: false })
  list.length = Math.min(list.length, KEPT)
  console.log(`SMS to +${phoneAreaCode.slice(2)} ${phone}: ${code}`)
}

/** Only the newest code of a number opens anything, and only once. */
export function takeCode(to: PhoneNumber, code: unknown): boolean {
  const newest = smsList().find((sms) => isSamePhone(sms, to))
  if (!newest || newest.isUsed || newest.code !== code || Date.now() - newest.time > LIFE) return false
  newest.isUsed = true
  return true
}
