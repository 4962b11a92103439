import { readonly, ref } from 'vue'
import { onShow } from '@/shell/lifecycle'
import { rethrowBug } from '../rethrowBug'

/**
 * A button that sends. While its step runs, further taps send nothing.
 *
 *     const { isSending, send } = useSending(async (phrase: Phrase) => { await orReload(deletePhrase(phrase.id), load) })
 *
 * A button that orders also needs `ordersOf`, since an order may exist although its answer was lost:
 *
 *     const { place, wayOn } = dealOrders.usePlacing()
 *     const { isSending, send } = useSending(async () => {
 *       const id = await place(async () => (await submitPurchaseOrder(order)).data?.id)
 *       if (id) await wayOn({ here: () => openCashier(cashier, orders, detail), away: () => navigateTo(detail) })
 *     })
 *
 * Another app, such as a bank's, may never report back. While the step waits for one by `handOver`, the return to the page
 * frees the button too.
 *
 *     const { send, handOver } = useSending(async () => { const data = await payConfig(id); await handOver(openBank(data)) })
 */
export function useSending<Input extends unknown[]>(step: (...input: Input) => Promise<unknown>) {
  const isSending = ref(false)
  let newest = 0
  let handedOver = 0

  async function send(...input: Input): Promise<void> {
    if (isSending.value) return
    const mine = ++newest
    isSending.value = true
    try {
      await step(...input)
    } catch (failure) {
      rethrowBug(failure)
    } finally {
      if (mine === newest) isSending.value = false
    }
  }

  async function handOver<Answer>(otherApp: Promise<Answer>): Promise<Answer> {
    const mine = (handedOver = newest)
    try {
      return await otherApp
    } finally {
      if (handedOver === mine) handedOver = 0
    }
  }

  onShow(() => {
    if (handedOver === newest) isSending.value = false
  })
  return { isSending: readonly(isSending), send, handOver }
}
