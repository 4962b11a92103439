import { API_SOURCE_TYPE, PHONE_AREA_CODE_ARRAY } from '@/common/const/common'
import { openUrl } from '@/platform/otherApps'
import { type Payment, requestPayment } from '@/platform/payment'
import { systemInfo } from '@/platform/system'
import { showDialog } from '@/shell/dialog'
import { hideLoading } from '../showing/toast'

const SOURCE_TYPES = { android: API_SOURCE_TYPE.ANDROID, ios: API_SOURCE_TYPE.IOS, harmonyos: API_SOURCE_TYPE.HARMONY }

/** The code of the phone's system for embedded pages. */
export const getSourceType = (): number => SOURCE_TYPES[systemInfo().osName] ?? 0

export const tellAppIsMissing = () => showDialog({ content: '未安裝該應用', showCancel: false })

export async function openThirdApp(url: string): Promise<void> {
  try {
    await openUrl(url)
  } catch {
    await tellAppIsMissing()
  }
}

/**
 * Opens the wallet's payment sheet. The result is 'untold' when the wallet has failed, since something may have been
 * paid all the same.
 */
export async function payByWallet(payment: Payment): Promise<'paid' | 'cancelled' | 'untold'> {
  const reports = await requestPayment(payment).catch(() => [])
  hideLoading()
  const text = [reports].flat().at(-1)?.errMsg ?? ''
  if (text === 'requestPayment:ok') return 'paid'
  return text.includes('cancel') ? 'cancelled' : 'untold'
}

/** Opens the wallet's payment sheet and tells whether the passenger has paid. Never fails. */
export const getWXPayment: (payment: Payment, kind?: 'app') => Promise<boolean> = async (payment) =>
  (await payByWallet(payment)) === 'paid'

/** `msg` is the key of the text to show. */
export function clickPhone(phone: string, areaCode: string): { msg: string; status: boolean } {
  if (!phone) return { msg: 'common.verification.phoneEmpty', status: false }
  const status = PHONE_AREA_CODE_ARRAY.find((row) => row.value === areaCode)?.checkRules.test(phone) ?? false
  return { msg: status ? '' : 'common.verification.phoneError', status }
}

export function clickPhoneNumber(phone: string, areaCode: string, withMsg: true): ReturnType<typeof clickPhone>
export function clickPhoneNumber(phone: string, areaCode: string, withMsg?: false): boolean
export function clickPhoneNumber(phone: string, areaCode: string, withMsg = false) {
  const answer = clickPhone(phone, areaCode)
  return withMsg ? answer : answer.status
}
