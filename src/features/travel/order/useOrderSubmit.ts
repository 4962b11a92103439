import { addCustomerLog } from '@/common/api/log'
import type { TaxiOrderListItem } from '@/common/api/order'
import type { LiveryOrderRequest, NewLiveryOrder } from '@/common/api/taxi'
import { LOG_OPERATOR, LOG_PAGE } from '@/common/const/log'
import { signInUrl } from '@/common/opening/openPages'
import { isUnanswered, report } from '@/common/request'
import { isForgotten } from '@/common/sending/isForgotten'
import { useOnward } from '@/common/sending/useOnward'
import { useSecondTap } from '@/common/sending/useSecondTap'
import { useSending } from '@/common/sending/useSending'
import { alert, showLoading, success } from '@/common/showing/toast'
import { storedUser } from '@/common/token'
import { useFreshProfile } from '@/features/account/profile'
import { useWayOn } from '@/features/placing/useWayOn'
import { newestTaxis, noteTold, submitOrder, taxiOrders } from '@/features/ride/doubt'
import { newRideUrl } from '@/features/ride/link'
import { t } from '@/locale'
import { networkType } from '@/platform/network'
import { onLoad, onUnload, usePage } from '@/shell/lifecycle'
import { navigateTo, pages, redirectTo } from '@/shell/navigation'
import { type UserInfo, useStore } from '@/store'
import { bookingPagesOn } from '../bookingPages'
import type { ShowNotice } from '../records'
import { type Look, refusalAfter } from './looks'
import { type OrderChoices, buildOrder } from './order'
import { type Refusal, checkAreaCode } from './orderChecks'
import { tellRefusal } from './tellRefusal'
import { tipToast } from './tipToast'
import { useDoubtful } from './useDoubtful'

type Needs = {
  /** Page and tab decide the codes in the customer log. */
  pageFrom: string
  tabIndex: number
  /** Checks the choices on the page at once, before the press looks at anything. */
  check: () => Refusal | undefined
  /** Gives the page's own looks. They begin at each press, and the first one that refuses stops the order. */
  looks: () => Look[]
  choices: () => OrderChoices
  showNoticeModal: ShowNotice
}

/**
 * Opens the ride in place of all booking pages. If they stayed below, they would offer to order the same taxi again.
 */
function openRide(order: NewLiveryOrder) {
  const address = newRideUrl(order)
  const finished = bookingPagesOn(pages().map(({ path }) => path))
  return finished > 0 ? redirectTo(address, finished) : navigateTo(address)
}

/**
 * The call button of a page that orders a taxi. One press orders one taxi. It also logs the page's view and its order.
 * Everything on the page except the way back needs `:inert="isSending"`, since any request that fails takes the loading
 * indicator down.
 */
export function useOrderSubmit({ pageFrom, tabIndex, check, looks, choices, showNoticeModal }: Needs) {
  const store = useStore()
  const page = usePage()
  const onward = useOnward()
  const wayOn = useWayOn(taxiOrders.isOut)
  const { unlessCalled, findSent } = useDoubtful()
  const isSecondTap = useSecondTap()
  const caller = (): Partial<UserInfo> => storedUser() || store.user || {}

  function log(name: string) {
    addCustomerLog((LOG_PAGE as Record<string, string>)[name], LOG_OPERATOR.VIEW)
  }

  async function submit(request: LiveryOrderRequest, pressedAt: number): Promise<NewLiveryOrder | undefined> {
    if (page.isClosed) return
    if (isForgotten(pressedAt)) return void tipToast(t('booking.order.forgotten'))
    showLoading(t('common.tip.submiting'))
    log(`${pageFrom}_CONFIRM_${tabIndex}`)
    try {
      return await submitOrder(request)
    } catch (failure) {
      if (!isUnanswered(failure)) throw failure
      const order = await findSent()
      if (!order) report(failure)
      return order
    }
  }

  async function handOver(order: NewLiveryOrder) {
    if (!page.isClosed) success(t('travel.common.hasBeenSubmitted'))
    const open = () => openRide(order)
    await wayOn({ here: open, away: open, onLed: () => noteTold(order) })
  }

  const { isSending, send } = useSending(async (isAnyway: boolean) => {
    const pressedAt = Date.now()
    // The sign-in returns to this page. Without the path it would end on the home tab, and the choices would be lost.
    if (!store.isLogin) return onward.navigateTo(signInUrl(page.path))
    if (taxiOrders.isOut()) return tipToast(t('booking.order.stillOut'))
    if ((await networkType()) === 'none') return alert(t('booking.order.offline'))
    let taxis: TaxiOrderListItem[] = []
    const newsOfTaxis = async () => (taxis = await newestTaxis())
    const refusal =
      check() ??
      (await refusalAfter(() => [...looks(), { news: newsOfTaxis() }])) ??
      checkAreaCode(caller().phoneAreaCode, store.config)
    if (page.isClosed) return
    if (refusal) return tellRefusal(refusal, showNoticeModal)
    const request = buildOrder(choices(), caller())
    const steps = { submit: () => submit(request, pressedAt), callAnyway: () => send(true), taxis }
    const order = await taxiOrders.send(() => (isAnyway ? steps.submit() : unlessCalled(request, steps)))
    if (order) await handOver(order)
  })

  useFreshProfile()
  onLoad(() => log(`${pageFrom}_${tabIndex}`))
  onUnload(() => store.updateVicariouCall(null))

  return {
    isSending,
    /** Checks the ride and calls the taxi. */
    handleSubOrder: () => isSecondTap() || send(false),
  }
}
