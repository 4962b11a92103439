import { randomInt } from 'node:crypto'
import type { Context } from 'hono'
import { MINUTE, now } from '../clock'
import { type PhoneNumber, isSamePhone } from '../passengers'
import { slice } from '../world'

type Sms = PhoneNumber & { code: string; time: number; isUsed: boolean }

export const WRONG_CODE = '驗證碼錯誤或已過期'

const LIFE = 5 * MINUTE
const KEPT = 50

/** All SMS that the phones in this world have received, newest first. */
export const smsList = slice<Sms[]>('sms', () => [])

/** Sends the SMS along with the answer, where the stand-in phone finds and shows it. */
export function sendCode(context: Context, { phone, phoneAreaCode }: PhoneNumber) {
  const code = String(randomInt(10_000)).padStart(4, '0')
  const list = smsList()
  list.unshift({ phone, phoneAreaCode, code, time: now(), isUsed: false })
  list.length = Math.min(list.length, KEPT)
  context.header('x-stand-in-sms', code)
}

/** Checks a code. Only the newest code of a number is good, and only once. */
export function takeCode(to: PhoneNumber, code: unknown): boolean {
  const newest = smsList().find((sms) => isSamePhone(sms, to))
  if (!newest || newest.isUsed || newest.code !== code || now() - newest.time > LIFE) return false
  newest.isUsed = true
  return true
}
