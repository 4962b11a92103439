import { ref, shallowRef, watch } from 'vue'
import type { AdvertRecord } from '@/common/api/advert'
import { type Coupon, getLoginCoupon } from '@/common/api/coupon'
import { type PlatformWithdrawal, getAppNotice, getAppVersionUpdate } from '@/common/api/notice'
import { onReturn } from '@/common/loading/onReturn'
import { useNewest } from '@/common/loading/useNewest'
import { judgeAppPush, pushInfoToCloud } from '@/common/phone/device'
import { useServiceStop } from '@/common/showing/useServiceStop'
import { useTurn } from '@/common/showing/useTurn'
import { useDelay } from '@/common/time/useDelay'
import { storedToken, storedUser } from '@/common/token'
import { NOTICE_TIMES_KEY } from '@/components/notice-model/hiding'
import type { Travel } from '@/features/travel/useTravel'
import { isWeb } from '@/platform/host'
import { permission, requestPermission } from '@/platform/permissions'
import { getStorage, setStorage } from '@/platform/storage'
import { systemInfo } from '@/platform/system'
import { emitAppEvent, onAppEvent } from '@/shell/events'
import { currentPage } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { type WindowAnimation, popupWindow } from '@/shell/windows'
import { useStore } from '@/store'
import { AGREEMENT_KEY } from '../../index/launch'
import { type PopupType, popupChain } from './popupChain'

/** Milliseconds in which the last window fades. */
const BETWEEN = 300
/** The first version of Android that itself asks for notifications. */
const ASKING_ANDROID = 13
const BOOKING_TAB = 1

function pushQuestion(): 'none' | 'system' | 'window' {
  const { platform, osVersion } = systemInfo()
  if (isWeb || getStorage('isPush') || judgeAppPush()) return 'none'
  if (platform === 'ios')
    return getStorage(AGREEMENT_KEY) && permission('notification') === 'not determined' ? 'system' : 'none'
  if (platform !== 'android') return 'none'
  return Number.parseFloat(osVersion) >= ASKING_ANDROID ? 'system' : 'window'
}

/** The windows at the app's start, and the operator's stops of service. */
export function useStartPopups(adverts: () => readonly AdvertRecord[], { page, stop, tabs, hasDialog }: Travel) {
  const store = useStore()
  const delay = useDelay()
  const awaitTurn = useTurn()
  /** Answers that come after the page has gone, for example after a sign-in, open nothing over the next home tab. */
  const newest = useNewest()
  const platform = useServiceStop({ type: 2 })
  const couponList = shallowRef<Coupon[]>([])
  const couponShow = ref(false)
  /** The passenger has opened the notice themselves, so closing it doesn't continue the chain. */
  let isDetail = false

  async function open(
    id: string,
    animation: WindowAnimation = 'fade-in',
    duration = 300,
    event?: [name: string, content: object],
  ) {
    const window = popupWindow(id)
    // The reminder of an order comes first, and so does a tip about the pick-up.
    await awaitTurn(hasDialog)
    await window?.show(animation, duration)
    if (event && window?.isVisible) emitAppEvent(...event)
  }

  const showStop = (record: PlatformWithdrawal) =>
    open('noticePopup', 'fade-in', 300, ['notice-popup', { type: 'withdrawal', list: [record] }])

  const chain = popupChain({
    adverts,
    isLogin: () => store.isLogin,
    isCovered: () => currentPage().path !== homePath,
    async askUpdate() {
      // A web page is always up to date.
      if (isWeb) return null
      const { platform, appVersion } = systemInfo()
      const { code, data } = await newest(
        getAppVersionUpdate({ version: `V${appVersion}`, appType: platform === 'ios' ? 2 : 1 }),
      )
      return code === 200 && data && Object.keys(data).length > 0 ? data : null
    },
    pushQuestion,
    async askSystem() {
      // The phone's question would lie over whatever page the passenger has gone on to.
      await awaitTurn(() => !page.visible.value || hasDialog())
      await requestPermission('notification')
      setStorage('isPush', true)
    },
    registerPush() {
      const user = storedUser()
      if (user) void pushInfoToCloud(user.phoneAreaCode, user.phone)
    },
    askPlatformStop: () => newest(platform.ask()),
    askNotices: async () => (await newest(getAppNotice({}))).rows ?? [],
    noticeTimes: { read: () => getStorage(NOTICE_TIMES_KEY), write: (times) => setStorage(NOTICE_TIMES_KEY, times) },
    showUpdate: (update) => open('upgradePopup', 'zoom-fade-out', 500, ['upgrade-popup', { update }]),
    showPushQuestion: () => open('pushPopup'),
    showStop,
    async showNotices(list) {
      await delay(BETWEEN)
      await open('noticePopup', 'fade-in', 300, ['notice-popup', { type: 'notice', list }])
    },
    async showAdverts(list) {
      await delay(BETWEEN)
      await open('bannerPopup', 'fade-in', 300, ['page-popup', { list }])
    },
    async showCoupons() {
      const token = storedToken()
      const { data } = await getLoginCoupon()
      if (token !== storedToken()) return
      couponList.value = data ?? []
      await delay(BETWEEN)
      await awaitTurn(hasDialog)
      couponShow.value = couponList.value.length > 0
    },
  })

  // Coupons that came while another tab was in sight wait here, for their own passenger only.
  watch(
    () => store.isLogin,
    () => (couponList.value = []),
  )

  function closeNotice(type: PopupType) {
    if (type === 'flightIndex') return void tabs.tabbarChange(BOOKING_TAB)
    if (type === 'withdrawal' && isDetail) return
    void chain.closed(type)
  }
  onAppEvent<{ popupType: PopupType }>('close-travel-popup', ({ popupType }) => closeNotice(popupType))

  function showDetailWithdrawal() {
    isDetail = true
    if (platform.bar.value) void showStop(platform.bar.value)
  }

  // At the start the chain asks for the platform's stop, and the page for that of immediate calls.
  onReturn(platform.news)
  onReturn(stop.news)

  return { platform, couponList, couponShow, startPopups: chain.start, closeNotice, showDetailWithdrawal }
}
