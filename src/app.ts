import { apiNeeds } from '@/common/api/needs'
import { requestNeeds } from '@/common/request'
import { getUrlParams } from '@/common/util/address'
import { clearLaunchArgument, launchArgument, onAppHide, onAppShow } from '@/platform/app'
import { launchPush } from '@/platform/push'
import { getStorage } from '@/platform/storage'
import { navigateTo, pageUrl, switchTab } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { useStore } from '@/store'

/** How long after a show the phone may take to hand over the link that opened the app. */
const LINK_DELAY = 1000
const CASHIER = 'pages/order/paymentOrder'

/** What stands between "quvano://" and the query, and the page that it opens. */
const LINK_PAGES: Record<string, string> = {
  goodDetails: '/pages/life/purchase/detail',
  boothDetails: '/pages/life/purchase/boothList',
  [CASHIER]: `/${CASHIER}`,
}

const pushMessages = () => import('@/common/pushMessages')

function openLink() {
  const link = launchArgument()
  const host = link.split('//')[1]?.split('?')[0]
  // A driver app's payment link brings its own sign-in.
  if (!host || (!getStorage('token') && host !== CASHIER)) return
  const page = Object.hasOwn(LINK_PAGES, host) && LINK_PAGES[host]
  void (page ? navigateTo(pageUrl(page, getUrlParams(link))) : switchTab(homePath))
}

/** Fills what the lower rooms need of the store. */
function handOver() {
  const store = useStore()
  Object.assign(requestNeeds, { signOut: store.signOut, keyList: (kind) => store.AMapSDKList[kind] } satisfies typeof requestNeeds)
  Object.assign(apiNeeds, {
    isLogin: () => store.isLogin,
    mapKey: store.getAMapSKDAction,
    signingKey: async () => (await store.getConfig()).tencentMapkey,
  } satisfies typeof apiNeeds)
}

async function loadConfig() {
  const store = useStore()
  const { openSystemNotify, showSystemNotifyCount } = await store.getConfig(true)
  store.updateNotificationConfig({ enableFeature: Number(openSystemNotify) === 1, triggerCount: showSystemNotifyCount })
}

function followApp() {
  const store = useStore()
  let linkTimer: ReturnType<typeof setTimeout>

  function show() {
    linkTimer = setTimeout(openLink, LINK_DELAY)
    if (store.isLogin) pushMessages().then(({ attendPushMessages }) => attendPushMessages()).catch(() => {})
  }

  function hide() {
    clearTimeout(linkTimer)
    clearLaunchArgument()
  }

  onAppShow(show)
  onAppHide(hide)
  show()
}

/** The message whose tap started the app. The launch screen must know of it before it opens. */
function followLaunchPush() {
  const store = useStore()
  const payload = launchPush()
  if (!payload) return
  store.updatePush(true)
  if (store.isLogin) pushMessages().then(({ openPushTarget }) => openPushTarget(payload)).catch(() => {})
}

/** The life of the app around its pages. To be called once the platform has started and before the first page opens. */
export function startApp(): void {
  handOver()
  followLaunchPush()
  followApp()
  void useStore().getAMapSKDAction()
  loadConfig().catch(() => {})
}
