import { type UserInfo, createH5AuthCode } from '@/common/api/customer'
import { getBaseUrl } from '@/common/env'
import { isUnanswered } from '@/common/request'
import { storedToken } from '@/common/token'
import { wait } from '@/common/util/wait'
import type { Query } from '@/shell/address'
import { useStore } from '@/store'
import { isFromDriverApp } from '@/store/driverApp'
import { hasHostApp, tellHostApp } from '@/store/hostApp'
import { ownerOf } from '@/store/ownerOf'

const DOWNLOAD_PAGE = '/file-api/quvano/comm/app/version/download.html'

/** Milliseconds that a page waits for the driver's record, and those between two tries. */
const PATIENCE = 10_000
const PAUSE = 1000

const withQuery = (address: string, pairs: Record<string, string | number>) =>
  `${address}${address.includes('?') ? '&' : '?'}${new URLSearchParams(Object.entries(pairs).map(([name, value]) => [name, String(value)]))}`

/** Asks again when an answer is lost, for 10 s in all: a driver without a record would be led to the sign-in page. */
async function driverOf(token: string): Promise<UserInfo | undefined> {
  const end = Date.now() + PATIENCE
  for (let left = PATIENCE; left > 0; left = end - Date.now()) {
    try {
      return await ownerOf(token, { patience: Math.min(left, PATIENCE / 2) })
    } catch (failure) {
      if (!isUnanswered(failure)) return
      await wait(PAUSE)
    }
  }
}

/** Signs in with the driver app's own token, if it shows this page. Pages wait for it before they load; it never fails. */
export async function setTokenToLogin(query: Query): Promise<void> {
  if (!isFromDriverApp(query)) return
  const store = useStore()
  await store.updateDriverApp(query)
  const answer = await store.getSourceAppToken().catch(() => null)
  const token = answer?.data?.token
  if (!token || token === storedToken()) return
  // Another driver may have the app now, and must not see what was the last one's, whether the record comes or not.
  store.signOut()
  const driver = await driverOf(token)
  if (driver && !storedToken()) await store.signIn(token, driver)
}

/** Lets the driver app open a web page. */
export function openWebviewUrl(path: string, mode: 'navigateTo' | 'redirectTo' = 'navigateTo'): void {
  tellHostApp({ action: 'openWebviewUrl', params: { path: withQuery(path, { timestamp: Date.now() }), mode } })
}

/** Lets the driver app open this app on the phone, signed in by a one-time code. */
export async function openAppUrl(path: string): Promise<void> {
  if (!hasHostApp()) return
  const answer = await createH5AuthCode().catch(() => null)
  if (!answer) return
  const address = withQuery(path, { tCode: answer.data, timestamp: Date.now() })
  tellHostApp({
    action: 'openAppUrl',
    params: { path: address, downloadUrl: `${getBaseUrl('tolvik_h5_url')}${DOWNLOAD_PAGE}`, appName: 'Quvano' },
  })
}

/** The driver apps draw no title bar of their own that would have to go. */
export const hideThirdH5Head: (isDriverApp: boolean, page?: unknown, title?: string) => void = () => {}

/** Lets the driver app write a title into its own bar. */
export function QVSUpdateTitle(params: { title: string }): void {
  tellHostApp({ action: 'QVSUpdateTitle', params })
}
