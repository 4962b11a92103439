import { createH5AuthCode } from '@/common/api/customer'
import type { UserInfo } from '@/common/api/passenger'
import { getBaseUrl } from '@/common/env'
import { isUnanswered } from '@/common/request'
import { LONGEST_WAIT } from '@/common/slowLine'
import { wait } from '@/common/time/wait'
import { storedToken } from '@/common/token'
import type { Query } from '@/shell/address'
import { useStore } from '@/store'
import { isFromDriverApp } from '@/store/driverApp'
import { hasHostApp, tellHostApp } from '@/store/hostApp'
import { ownerOf } from '@/store/ownerOf'

const DOWNLOAD_PAGE = '/file-api/quvano/comm/app/version/download.html'

/** Milliseconds after which the driver's record isn't asked for again, those of the first try, and between two tries. */
const TRYING = 10_000
const FIRST_TRY = 5000
const PAUSE = 1000

const withQuery = (address: string, pairs: Record<string, string | number>) =>
  `${address}${address.includes('?') ? '&' : '?'}${new URLSearchParams(Object.entries(pairs).map(([name, value]) => [name, String(value)]))}`

/**
 * Loads the driver's record. Lost answers are asked for again, since a driver without a record would be sent to the
 * sign-in page. The first one may just be lost, but later tries also wait for the answers of a slow line.
 */
async function driverOf(token: string): Promise<UserInfo | undefined> {
  const end = Date.now() + TRYING
  for (let patience = FIRST_TRY; Date.now() < end; patience = LONGEST_WAIT) {
    try {
      return await ownerOf(token, { patience })
    } catch (failure) {
      if (!isUnanswered(failure)) return
      await wait(PAUSE)
    }
  }
}

/**
 * Signs in with the driver app's own token, if a driver app shows this page. Pages wait for this before they load. It
 * never fails.
 */
export async function setTokenToLogin(query: Query): Promise<void> {
  if (!isFromDriverApp(query)) return
  const store = useStore()
  await store.updateDriverApp(query)
  const answer = await store.getSourceAppToken().catch(() => null)
  const token = answer?.data?.token
  if (!token || token === storedToken()) return
  // Another driver may use the app now. They must not see the last driver's data, even if their own record never comes.
  store.signOut()
  const driver = await driverOf(token)
  if (driver && !storedToken()) await store.signIn(token, driver)
}

/** Lets the driver app open a web page. */
export function openWebviewUrl(path: string, mode: 'navigateTo' | 'redirectTo' = 'navigateTo'): void {
  tellHostApp({ action: 'openWebviewUrl', params: { path: withQuery(path, { timestamp: Date.now() }), mode } })
}

/** Lets the driver app open this app on the phone. A one-time code signs the driver in there. */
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

/** Does nothing, since the driver apps have no title bar that could be hidden. */
export const hideThirdH5Head: (isDriverApp: boolean, page?: unknown, title?: string) => void = () => {}

/** Lets the driver app write a title into its own bar. */
export function QVSUpdateTitle(params: { title: string }): void {
  tellHostApp({ action: 'QVSUpdateTitle', params })
}
