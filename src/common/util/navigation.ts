import { unreadCount } from '@/common/api/notice'
import { API_SOURCE_TYPE, PAGE_PATH, PHONE_AREA_CODE_ARRAY } from '@/common/const/common'
import { storedToken } from '@/common/token'
import { openUrl } from '@/platform/otherApps'
import { type Payment, requestPayment } from '@/platform/payment'
import { systemInfo } from '@/platform/system'
import { setTabBarRedDot as showRedDot } from '@/shell/bars'
import { showDialog } from '@/shell/dialog'
import { useStore } from '@/store'
import { hideLoading } from './toast'

export { getUrlParams } from './address'
export { goCouponUsePage } from './couponUse'
export { hideThirdH5Head, openAppUrl, openWebviewUrl, setTokenToLogin } from './driverApp'
export { clickNumInc, goAppNextPage, goWebview, handleBackPath } from './openPages'
export { filterByteSize, getAssetsCache, getLocalFileByte, removeAllSavedFile } from './savedFiles'

export const MESSAGES_TAB = 2
const SOURCE_TYPES = { android: API_SOURCE_TYPE.ANDROID, ios: API_SOURCE_TYPE.IOS, harmonyos: API_SOURCE_TYPE.HARMONY }

/** Without its leading slash a path compares with the routes that some callers hold. */
export function getPagePath(path: string, pack: keyof typeof PAGE_PATH = 'main', leadingSlash = true): string {
  const whole = PAGE_PATH[pack] + path
  return leadingSlash ? whole : whole.slice(1)
}

/** For the app's own pictures only. */
export function getSrcPath(path: string, pack: keyof typeof PAGE_PATH = 'main'): string | undefined {
  return path.includes('http') ? undefined : PAGE_PATH[pack] + path
}

/** What embedded pages are told of the phone. */
export const getSourceType = (): number => SOURCE_TYPES[systemInfo().osName] ?? 0

/** The red dot on the messages tab tells of unread notices. */
export async function setTabBarRedDot(): Promise<void> {
  if (!useStore().isLogin) return
  const token = storedToken()
  const answer = await unreadCount().catch(() => null)
  if (answer && token === storedToken()) showRedDot(MESSAGES_TAB, Number(answer.data?.totalNum) > 0)
}

export const tellAppIsMissing = () => showDialog({ content: '未安裝該應用', showCancel: false })

export async function openThirdApp(url: string): Promise<void> {
  try {
    await openUrl(url)
  } catch {
    await tellAppIsMissing()
  }
}

/** Opens the wallet's payment sheet and tells whether the passenger has paid. Never fails. */
export const getWXPayment: (payment: Payment, kind?: 'app') => Promise<boolean> = async (payment) => {
  const reports = await requestPayment(payment).catch(() => [])
  hideLoading()
  return [reports].flat().at(-1)?.errMsg === 'requestPayment:ok'
}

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
