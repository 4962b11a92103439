import { addCustomerLog } from '@/common/api/log'
import { type LiveryOrderRequest, type NewLiveryOrder, reservationSubmit } from '@/common/api/taxi'
import { LOG_OPERATOR, LOG_PAGE } from '@/common/const/log'
import { storedUser } from '@/common/token'
import { useOnward } from '@/common/use/useOnward'
import { useSecondTap } from '@/common/use/useSecondTap'
import { useSending } from '@/common/use/useSending'
import { signInUrl } from '@/common/util/openPages'
import { showLoading, success } from '@/common/util/toast'
import { wait } from '@/common/util/wait'
import { RIDE_PAGE } from '@/features/ride/link'
import { t } from '@/locale'
import { setStorage } from '@/platform/storage'
import { pageUrl } from '@/shell/address'
import { showDialog } from '@/shell/dialog'
import { onLoad, onUnload, usePage } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'
import { type UserInfo, useStore } from '@/store'
import type { ShowNotice } from '../records'
import { type OrderChoices, buildOrder } from './order'
import { type Refusal, checkAreaCode } from './orderChecks'
import { tellRefusal } from './tellRefusal'
import { tipToast } from './tipToast'

const BEFORE_HAND_OVER = 1000

/** One for all pages: an order is still on its way when the passenger has gone back and begun again. */
let isOrderOut = false

type Needs = {
  /** They choose the codes of the customer log. */
  pageFrom: string
  tabIndex: number
  /** The page's checks behind the sign-in, in their order; the first refusal counts. */
  check: () => Refusal | undefined | Promise<Refusal | undefined>
  choices: () => OrderChoices
  showNoticeModal: ShowNotice
}

async function place(request: LiveryOrderRequest) {
  isOrderOut = true
  try {
    const answer = await reservationSubmit(request)
    if (answer.code !== 200) return answer
    setStorage('updateOrderReload', request)
    await wait(BEFORE_HAND_OVER)
    return answer
  } finally {
    isOrderOut = false
  }
}

/** Who has gone back may think that nothing was ordered, and a toast is easily missed. */
async function offerRide(address: string) {
  const { confirm } = await showDialog({
    content: t('travel.common.hasBeenSubmitted'),
    confirmText: t('booking.order.view'),
    cancelText: t('shell.close'),
  })
  if (confirm) await navigateTo(address)
}

/**
 * The call button of a page that orders a taxi: one press, one taxi. It also logs the page's view and its order.
 * All of the page but its way back takes `:inert="isSending"`, since any failing request takes the loading indicator down.
 */
export function useOrderSubmit({ pageFrom, tabIndex, check, choices, showNoticeModal }: Needs) {
  const store = useStore()
  const page = usePage()
  const onward = useOnward()
  const isSecondTap = useSecondTap()
  const caller = (): Partial<UserInfo> => storedUser() || store.user || {}

  function log(name: string) {
    addCustomerLog((LOG_PAGE as Record<string, string>)[name], LOG_OPERATOR.VIEW)
  }

  async function handOver(order: NewLiveryOrder) {
    const address = pageUrl(RIDE_PAGE, { info: order, pType: 'create' })
    if (page.isClosed) return offerRide(address)
    success(t('travel.common.hasBeenSubmitted'))
    await onward.untilUncovered()
    await onward.redirectTo(address)
  }

  async function submitAppointment(request: LiveryOrderRequest) {
    showLoading(t('common.tip.submiting'))
    log(`${pageFrom}_CONFIRM_${tabIndex}`)
    const { code, data } = await place(request)
    if (code === 200) await handOver(data)
  }

  const { isSending, send } = useSending(async () => {
    // Without its way back the sign-in would end on the home tab, and the choices with it.
    if (!store.isLogin) return onward.navigateTo(signInUrl(page.path))
    if (isOrderOut) return tipToast(t('booking.order.stillOut'))
    const refusal = (await check()) ?? checkAreaCode(caller().phoneAreaCode, store.config)
    if (page.isClosed) return
    if (refusal) return tellRefusal(refusal, showNoticeModal)
    await submitAppointment(buildOrder(choices(), caller()))
  })

  onLoad(() => log(`${pageFrom}_${tabIndex}`))
  onUnload(() => store.updateVicariouCall(null))

  return { isSending, handleSubOrder: () => isSecondTap() || send() }
}
