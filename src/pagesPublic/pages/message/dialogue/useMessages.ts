import { type Ref, computed, ref, shallowRef, watch } from 'vue'
import { type RideOrderMessage, bizRideOrderMessageGetOrderMessage } from '@/common/api/chat'
import { configKey } from '@/common/api/pay'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useExtra } from '@/common/loading/useExtra'
import { usePolling } from '@/common/loading/usePolling'
import { rethrowBug } from '@/common/rethrowBug'
import { usePage } from '@/shell/lifecycle'
import { heldOf, linesOf } from './messages'

/**
 * The messages of a ride, kept up to date while the page shows. `onNews` is called for each list that is longer than
 * the one before.
 */
export function useMessages(orderNo: Readonly<Ref<string>>, onNews: () => void) {
  const page = usePage()
  const messages = shallowRef<RideOrderMessage[]>()
  const answeredAt = ref(Date.now())
  let asked = 0
  let newestAnswered = 0

  async function take(request: Promise<{ data?: RideOrderMessage[] | null }>) {
    const mine = ++asked
    const { data } = await request
    if (mine < newestAnswered) return
    newestAnswered = mine
    answeredAt.value = Date.now()
    if (!data) return
    const isNews = messages.value && data.length > messages.value.length
    messages.value = data
    if (isNews) onNews()
  }

  const poll = usePolling(
    (ask) => take(ask(() => bizRideOrderMessageGetOrderMessage(orderNo.value, heldOf(messages.value ?? [])))),
    { interval: 5000 },
  )
  const setChatTimer = () => poll.start({ isLater: true })

  /** Loads the messages. This marks the driver's messages as read, so it waits until the page shows. */
  async function reload() {
    if (page.visible.value) await take(bizRideOrderMessageGetOrderMessage(orderNo.value)).then(setChatTimer, rethrowBug)
  }

  const { record: recallMinutes } = useExtra(
    async () => Number((await configKey({ id: 'order.message.withdraw.minute' })).msg) || 0,
  )

  function start() {
    if (!orderNo.value) return
    // The polling must go on even if this load fails.
    setChatTimer()
    void reload()
  }
  onShowOrChange(start)
  watch(orderNo, () => {
    // Answers that are still on their way belong to the chat with the earlier driver.
    newestAnswered = asked + 1
    messages.value = undefined
    start()
  })

  /** Removes a recalled message, since the new history may come late or not at all. */
  function drop(id: RideOrderMessage['id']) {
    messages.value = messages.value?.filter((message) => message.id !== id)
  }

  const lines = computed(() => linesOf(messages.value ?? [], 60 * (recallMinutes.value ?? 0), answeredAt.value))
  return { messages, lines, reload, drop }
}

export type Messages = ReturnType<typeof useMessages>
