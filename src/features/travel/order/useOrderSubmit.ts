import { addCustomerLog } from '@/common/api/log'
import type { LiveryOrderRequest, NewLiveryOrder } from '@/common/api/taxi'
import { LOG_OPERATOR, LOG_PAGE } from '@/common/const/log'
import { isUnanswered, report } from '@/common/request'
import { storedUser } from '@/common/token'
import { useIndicator } from '@/common/use/useIndicator'
import { useOnward } from '@/common/use/useOnward'
import { useSecondTap } from '@/common/use/useSecondTap'
import { useSending } from '@/common/use/useSending'
import { signInUrl } from '@/common/util/openPages'
import { showLoading, success } from '@/common/util/toast'
import { wait } from '@/common/util/wait'
import { useWayOn } from '@/features/order/useWayOn'
import { endDoubt, findDoubtful, isInDoubt, submitOrder, taxiOrders } from '@/features/ride/doubt'
import { RIDE_PAGE } from '@/features/ride/link'
import { t } from '@/locale'
import { pageUrl } from '@/shell/address'
import { showDialog } from '@/shell/dialog'
import { onLoad, onUnload, usePage } from '@/shell/lifecycle'
import { navigateTo, pages, redirectTo } from '@/shell/navigation'
import { hideToast } from '@/shell/toast'
import { type UserInfo, useStore } from '@/store'
import type { ShowNotice } from '../records'
import { bookingPagesOn } from '../road'
import { type OrderChoices, buildOrder } from './order'
import { type Refusal, checkAreaCode } from './orderChecks'
import { tellRefusal } from './tellRefusal'
import { tipToast } from './tipToast'

const BEFORE_HAND_OVER = 1000
const GOT_IT = 'travel.confirmCar_confirmCar.modalBtn'

type Needs = {
  /** They choose the codes of the customer log. */
  pageFrom: string
  tabIndex: number
  /** The page's checks behind the sign-in, in their order; the first refusal counts. */
  check: () => Refusal | undefined | Promise<Refusal | undefined>
  choices: () => OrderChoices
  showNoticeModal: ShowNotice
}

/** Nothing of the booking stays below the ride, or it would offer to order the same taxi again. */
function openRide(order: NewLiveryOrder) {
  const address = pageUrl(RIDE_PAGE, { info: order, pType: 'create' })
  const finished = bookingPagesOn(pages().map(({ path }) => path))
  return finished > 0 ? redirectTo(address, finished) : navigateTo(address)
}

/**
 * The call button of a page that orders a taxi: one press, one taxi. It also logs the page's view and its order.
 * All of the page but its way back takes `:inert="isSending"`, since any failing request takes the loading indicator down.
 */
export function useOrderSubmit({ pageFrom, tabIndex, check, choices, showNoticeModal }: Needs) {
  const store = useStore()
  const page = usePage()
  const onward = useOnward()
  const wayOn = useWayOn()
  const withIndicator = useIndicator()
  const isSecondTap = useSecondTap()
  const caller = (): Partial<UserInfo> => storedUser() || store.user || {}

  function log(name: string) {
    addCustomerLog((LOG_PAGE as Record<string, string>)[name], LOG_OPERATOR.VIEW)
  }

  /** Fails when nobody can tell whether the order in doubt exists. */
  async function lookForOrder(): Promise<NewLiveryOrder | undefined> {
    try {
      return await withIndicator(findDoubtful, t('common.tip.submiting'))
    } catch (failure) {
      if (isInDoubt()) {
        // The toast of the lost call would hide the words that matter.
        hideToast()
        void showDialog({ content: t('booking.order.inDoubt'), confirmText: t(GOT_IT), showCancel: false })
      }
      throw failure
    }
  }

  async function place(request: LiveryOrderRequest): Promise<NewLiveryOrder | undefined> {
    const earlier = await lookForOrder()
    if (earlier || page.isClosed) return earlier
    showLoading(t('common.tip.submiting'))
    log(`${pageFrom}_CONFIRM_${tabIndex}`)
    try {
      const { code, data } = await submitOrder(request)
      if (code !== 200) return
      await wait(BEFORE_HAND_OVER)
      return data
    } catch (failure) {
      if (!isUnanswered(failure)) throw failure
      const order = await lookForOrder()
      if (!order) report(failure)
      return order
    }
  }

  async function handOver(order: NewLiveryOrder) {
    if (!page.isClosed) success(t('travel.common.hasBeenSubmitted'))
    const open = () => openRide(order)
    await wayOn({ here: open, away: open, onLed: () => endDoubt(order.orderId) })
  }

  const { isSending, send } = useSending(async () => {
    // Without its way back the sign-in would end on the home tab, and the choices with it.
    if (!store.isLogin) return onward.navigateTo(signInUrl(page.path))
    if (taxiOrders.isOut()) return tipToast(t('booking.order.stillOut'))
    const refusal = (await check()) ?? checkAreaCode(caller().phoneAreaCode, store.config)
    if (page.isClosed) return
    if (refusal) return tellRefusal(refusal, showNoticeModal)
    const order = await taxiOrders.send(() => place(buildOrder(choices(), caller())))
    if (order) await handOver(order)
  })

  onLoad(() => log(`${pageFrom}_${tabIndex}`))
  onUnload(() => store.updateVicariouCall(null))

  return { isSending, handleSubOrder: () => isSecondTap() || send() }
}
