import { ref, shallowRef, watch } from 'vue'
import { queryUnfinishOrderList } from '@/common/api/order'
import { keepAsking } from '@/common/loading/keepAsking'
import { onLateChange } from '@/common/loading/onShowOrChange'
import { goAppNextPage } from '@/common/opening/openPages'
import { useSending } from '@/common/sending/useSending'
import { storedToken } from '@/common/token'
import { usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { useStore } from '@/store'
import { ORDINARY_TAXI, type OrderInfo, firstReminder, type reminderOf } from './unfinishedOrders'

export type ReminderRule = {
  /** The reminder of an order, if the page reminds of more than taxis. */
  remindOf?: typeof reminderOf
  /** The web page of an order that isn't a taxi's. */
  addressOf?: (order: OrderInfo) => string | undefined
}

/** Reminds the passenger of orders that are under way or unpaid, by a bar and by a window over the page. */
export function useOrderReminder({ remindOf, addressOf }: ReminderRule = {}) {
  const store = useStore()
  const page = usePage()
  const noPayinfo = shallowRef<OrderInfo | null>(null)
  const noProgressinfo = shallowRef<OrderInfo | null>(null)
  /** The window of the unpaid order. Below, that of the order under way. */
  const modalvisible = ref(false)
  const modalvisibles = ref(false)

  // The home tab stays open over a sign-out, and the next passenger must not see these orders.
  watch(
    () => store.isLogin,
    () => {
      noPayinfo.value = noProgressinfo.value = null
      modalvisible.value = modalvisibles.value = false
    },
    { flush: 'sync' },
  )

  /** The newest check, and the newest one with an answer. */
  let [newest, answered] = [0, 0]

  /** Loads the unfinished orders. A window that is open stays open until its order is done. */
  async function check(mine: number, opensWindow: boolean) {
    const token = storedToken()
    const answer = await queryUnfinishOrderList({ searchType: 1 })
    if (token !== storedToken()) return
    // The answer to an earlier check may come last, with an order that was cancelled meanwhile.
    if (mine > answered) {
      answered = mine
      const reminder = firstReminder(answer.rows ?? [], remindOf)
      noPayinfo.value = reminder?.isUnpaid ? reminder.info : null
      noProgressinfo.value = reminder && !reminder.isUnpaid ? reminder.info : null
    }
    modalvisible.value = Boolean(noPayinfo.value) && (modalvisible.value || opensWindow)
    modalvisibles.value = Boolean(noProgressinfo.value) && (modalvisibles.value || opensWindow)
  }

  /**
   * Ends with its first try, in every case. A check that has failed goes on while the page shows: without the
   * reminder the passenger might call a second taxi.
   */
  function getOrder({ opensWindow = true } = {}) {
    const mine = ++newest
    const isWanted = () => mine === newest && page.visible.value && Boolean(storedToken())
    return new Promise<void>(
      (settle) => void keepAsking(() => check(mine, opensWindow).finally(settle), isWanted).then(settle),
    )
  }

  // The passenger knows what they have just ordered or cancelled. So only the bar follows, and no window opens.
  onLateChange(() => getOrder({ opensWindow: false }), { atOnce: true })

  function openOrder(info: OrderInfo) {
    if ('liveryId' in info) return navigateTo(pageUrl('/pages/order/call/callDetails', { info: JSON.stringify(info) }))
    const { kestoDetailUrl } = store
    const address =
      info.orderType === ORDINARY_TAXI
        ? kestoDetailUrl && pageUrl(kestoDetailUrl, { orderNo: info.orderNo })
        : addressOf?.(info)
    // Until the home tab has loaded the addresses, the list of orders is the best page.
    return goAppNextPage(address || '/pages/order/index')
  }

  /** Opens the order's page, once. That page itself loads the order, which may have changed since the last check. */
  const { send: open } = useSending(async (info: OrderInfo | null) => info && openOrder(info))

  function goNoComplate() {
    modalvisibles.value = false
    return open(noProgressinfo.value)
  }

  function goPayDetail() {
    modalvisible.value = false
    return open(noPayinfo.value)
  }

  return { noPayinfo, noProgressinfo, modalvisible, modalvisibles, getOrder, goNoComplate, goPayDetail }
}
