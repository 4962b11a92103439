import { watch } from 'vue'
import { apiNeeds } from '@/common/api/needs'
import { keepAsking } from '@/common/loading/keepAsking'
import { requestNeeds } from '@/common/request'
import { followPassenger } from '@/common/token'
import { t } from '@/locale'
import { clearLaunchArgument, launchArgument, onAppHide, onAppShow, onLink } from '@/platform/app'
import { isInstalled, isPlayed, isWeb } from '@/platform/host'
import { takeLaunchPush } from '@/platform/push'
import { onUnavailable } from '@/platform/unavailable'
import { showDialog } from '@/shell/dialog'
import { keepTrying } from '@/shell/late'
import { useStore } from '@/store'

/** How long after a show the phone may take to hand over the link that opened the app. */
const LINK_DELAY = 1000
const pushMessages = () => keepTrying(() => import('@/features/messages/pushMessages'))

function followLink() {
  const link = launchArgument()
  if (link) void keepTrying(() => import('@/common/opening/links')).then(({ openLink }) => openLink(link))
}

/** Hands the lower layers what they need of the store. */
function handOver() {
  const store = useStore()
  requestNeeds.signOut = store.signOut
  Object.assign(apiNeeds, {
    isLogin: () => store.isLogin,
    mapKey: store.getAMapSKDAction,
    mapKeys: (kind) => store.AMapSDKList[kind],
    signingKey: async () => (await store.getConfig()).tencentMapkey,
  } satisfies typeof apiNeeds)
}

async function loadConfig() {
  const store = useStore()
  const { openSystemNotify, showSystemNotifyCount } = await store.getConfig(true)
  store.updateNotificationConfig({ enableFeature: Number(openSystemNotify) === 1, triggerCount: showSystemNotifyCount })
}

/** Tells the push service the passenger's number after each sign-in and each change of the number. */
function followNumber() {
  const store = useStore()
  watch(
    () => store.user && store.user.phoneAreaCode + store.user.phone,
    async () => {
      const { pushInfoToCloud } = await keepTrying(() => import('@/common/phone/device'))
      if (store.user) await pushInfoToCloud(store.user.phoneAreaCode, store.user.phone)
    },
  )
}

function followApp() {
  const store = useStore()
  let linkTimer: ReturnType<typeof setTimeout>

  function awaitLink() {
    clearTimeout(linkTimer)
    linkTimer = setTimeout(followLink, LINK_DELAY)
  }

  function show() {
    awaitLink()
    if (store.isLogin && !isWeb)
      pushMessages()
        .then(({ attendPushMessages }) => attendPushMessages())
        .catch(() => {})
  }

  function hide() {
    clearTimeout(linkTimer)
    clearLaunchArgument()
  }

  addEventListener('storage', followPassenger)
  // A sleeping browser tab doesn't hear of changes in other tabs, so it looks when it shows again.
  onAppShow(followPassenger)
  onAppShow(show)
  onAppHide(hide)
  if (isInstalled) onLink(awaitLink)
  show()
}

/** The message whose tap started the app. The launch screen must know of it before it opens. */
function followLaunchPush() {
  const store = useStore()
  const payload = takeLaunchPush()
  if (!payload) return
  store.updatePush(true)
  if (store.isLogin)
    pushMessages()
      .then(({ openPushTarget }) => openPushTarget(payload))
      .catch(() => {})
}

/** Connects the app's events to the pages. Call it once the platform has started and before the first page opens. */
export function startApp(): void {
  handOver()
  if (!isPlayed) onUnavailable((what) => void showDialog({ content: t(`unavailable.${what}`), showCancel: false }))
  followLaunchPush()
  followApp()
  if (!isWeb) followNumber()
  void useStore().getAMapSKDAction()
  void keepAsking(loadConfig)
}
