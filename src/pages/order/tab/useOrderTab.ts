import { computed, ref, shallowRef, watch, watchEffect } from 'vue'
import type { Value } from '@/common/api/call'
import { addCustomerLog } from '@/common/api/log'
import { LOG_OPERATOR, LOG_PAGE } from '@/common/const'
import { useKeptInAddress } from '@/common/keeping/useKeptInAddress'
import { onLateChange } from '@/common/loading/onShowOrChange'
import { storedToken } from '@/common/token'
import { ALL } from '@/features/order/lists'
import { useOrderList } from '@/features/order/useOrderList'
import { onPullDownRefresh, onShow, usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'
import { type BusinessTab, type OpeningRequest, askedTab, canShowList, checkAppList, listTypeOf, sameTab } from './tabs'
import { useBusinessTabs } from './useBusinessTabs'
import { useCharterDetail } from './useCharterDetail'

/** The business whose orders the tab shows, and the passenger whose orders they are. */
export function useOrderTab() {
  const store = useStore()
  const page = usePage()
  const tabs = useBusinessTabs(onBuilt)
  const orders = useOrderList(() => store.isLogin && isOpen.value && !webLink.value && !isTooNew.value)
  const handlePayBackToDetail = useCharterDetail()

  /** The business whose list is open. Undefined while the stored tabs only fill the header. */
  const opened = shallowRef<BusinessTab>()
  /** Counts the openings, since each gets a web page of its own. */
  const openings = ref(0)
  // A page, a link or a banner has opened this tab again. A request that lies in the store already counts more.
  page.opener.on<OpeningRequest>('opened', (query) => store.updateOrderOpenListType(store.orderOpenListType ?? query))

  /** A request of another page that waits until the tabs are there. */
  let waiting: OpeningRequest | null = store.orderOpenListType ?? page.query
  store.updateOrderOpenListType(null)
  let token = storedToken()

  const isOpen = computed(() => opened.value !== undefined)
  const isTooNew = computed(() => isOpen.value && !canShowList(opened.value!.historyLink))
  const webLink = computed(() =>
    isTooNew.value || checkAppList(opened.value?.historyLink) ? '' : opened.value!.historyLink,
  )
  const current = computed(() => (opened.value && sameTab(tabs.list.value, opened.value)) ?? tabs.list.value[0])

  function open(tab: BusinessTab, searchStatus: Value) {
    opened.value = tab
    openings.value++
    orders.open({ searchType: listTypeOf(tab.historyLink), searchStatus, linkUrl: tab.historyLink })
  }

  function typeChange(tab: BusinessTab, searchStatus?: Value) {
    if (tab.businessCode === 'KESTO') addCustomerLog(LOG_PAGE.KESTO_ORDER_LIST, LOG_OPERATOR.VIEW)
    // The passenger's own choice replaces a request that still waits.
    waiting = null
    open(tab, searchStatus || ALL)
  }

  function onBuilt() {
    const request = waiting
    const asked = request && askedTab(tabs.list.value, request, true)
    const tab = asked || current.value!
    waiting = null
    // The filter belongs to the business that was asked for, which may have no tab any more.
    if (asked || !opened.value) open(tab, (asked && request.searchStatus) || ALL)
    else if (tab.historyLink !== opened.value.historyLink) open(tab, ALL)
    if (request) handlePayBackToDetail(request)
  }

  function takeRequest() {
    const request = store.orderOpenListType
    if (!request) return
    store.updateOrderOpenListType(null)
    if (!tabs.isBuilt.value) return void (waiting = request)
    const tab = askedTab(tabs.list.value, request, false)
    if (tab) typeChange(tab, request.searchStatus)
    handlePayBackToDetail(request)
  }

  // The address names the list in sight in place of the request, or a reload would carry the request out again.
  useKeptInAddress(() => {
    if (!opened.value) return {}
    const carriedOut = { type: undefined, orderId: undefined, paySuccess: undefined }
    return { ...carriedOut, businessCode: opened.value.businessCode, searchStatus: orders.form.value.searchStatus }
  })

  /** Drops all data of the last passenger after a sign-in or sign-out. */
  function followPassenger() {
    if (token === storedToken()) return
    token = storedToken()
    tabs.forgetPassenger()
    if (opened.value) open(opened.value, orders.form.value.searchStatus)
  }

  function arrive() {
    followPassenger()
    takeRequest()
    orders.catchUp()
    void tabs.load()
  }

  onShow(arrive)
  onLateChange(tabs.load)
  // While the tab is in sight, a push message may be tapped or a sign-in may end.
  watch(
    () => store.orderOpenListType,
    () => page.visible.value && takeRequest(),
  )
  watch(
    () => store.isLogin,
    (isLogin) => (page.visible.value ? arrive() : isLogin || followPassenger()),
  )

  watchEffect(() => (page.canPullDown.value = !webLink.value))
  onPullDownRefresh(() => {
    if (!tabs.isBuilt.value) void tabs.load()
    void orders.refresh()
  })

  return { tabs, orders, current, isOpen, isTooNew, webLink, openings, typeChange }
}
