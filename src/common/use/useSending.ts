import { readonly, ref } from 'vue'
import { onShow } from '@/shell/lifecycle'

/**
 * A button that sends. While its step runs a further tap sends nothing; the button is free again when the step
 * is over, and when the page shows again: what the step led to has then been left.
 *
 *     const { isSending, send } = useSending(async () => { await submitOrder(order); await navigateTo(…) })
 */
export function useSending<Input extends unknown[]>(step: (...input: Input) => Promise<unknown>) {
  const isSending = ref(false)
  let newest = 0

  async function send(...input: Input): Promise<void> {
    if (isSending.value) return
    const mine = ++newest
    isSending.value = true
    try {
      await step(...input)
    } catch (failure) {
      // What a back end refuses is no Error, and the request layer has shown it.
      if (failure instanceof Error) throw failure
    } finally {
      if (mine === newest) isSending.value = false
    }
  }

  onShow(() => (isSending.value = false))
  return { isSending: readonly(isSending), send }
}
