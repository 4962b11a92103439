import { hasPage } from '@/common/opening/hasPage'
import { getUrlParams } from '@/common/text/address'
import { wait } from '@/common/time/wait'
import { notify, setBadge } from '@/platform/notifications'
import { type PushPayload, onPush } from '@/platform/push'
import { keepTrying } from '@/shell/late'
import { currentPage, navigateTo, pageUrl, reLaunch, switchTab } from '@/shell/navigation'
import { entryPath, homePath } from '@/shell/routes'
import { useStore } from '@/store'
import { checkUpdateNotificationPermission } from './notification'

async function openTab(path: string) {
  useStore().updateOrderOpenListType(getUrlParams(path))
  const tab = path.split('?')[0]!
  // A tab in sight follows the message at once. Switching to it later would only call back a passenger who has gone on.
  if (currentPage().path === tab) return
  await wait(800)
  // eslint-disable-next-line quvano/late-opening -- The passenger has just tapped the message, and waits for the tab.
  await switchTab(tab)
}

/** Opens a page over the home tab, so that the way back leads there and not into a half-finished order. */
async function openOverHome(address: string, isFromOutside: boolean) {
  await wait(300)
  if (![entryPath, homePath].includes(currentPage().path)) await reLaunch(homePath)
  await wait(500)
  // eslint-disable-next-line quvano/late-opening -- The passenger has just tapped the message, and waits for its page.
  await navigateTo(address, isFromOutside)
}

/**
 * Opens the target of a tapped message. On Android any app can start ours with such a message, so its address counts as
 * a link from outside, unless it is a web page of the operator.
 */
export async function openPushTarget({ path, type }: PushPayload): Promise<void> {
  if (!path || (type !== 'webview' && !hasPage(path))) return
  if (type === 'tabbar') return openTab(path)
  if (type !== 'webview') return openOverHome(path, true)
  const { isOfOperator, pageAddress } = await keepTrying(() => import('@/features/trust/trust'))
  return openOverHome(pageUrl('/pages/webview/webview', { url: path }), !isOfOperator(pageAddress(path)))
}

let isListening = false

function listen() {
  if (isListening) return
  isListening = true
  onPush(({ type, payload }) => {
    // While the app runs, the phone doesn't show push messages, so the app does. A tap comes back as a click.
    if (type === 'receive') return void notify({ title: payload.title, content: payload.content, payload })
    useStore().updatePush(true)
    openPushTarget(payload).catch(() => {})
  })
}

/** Called at each show of the app while a passenger is signed in. */
export async function attendPushMessages(): Promise<void> {
  await checkUpdateNotificationPermission()
  listen()
  await setBadge(0)
}
