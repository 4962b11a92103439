import { readonly, ref } from 'vue'
import { isChanging } from '@/common/request'
import { throwFault } from '@/common/util/fault'
import { onShow } from '@/shell/lifecycle'

/**
 * A button that sends. While its step runs a further tap sends nothing; the button is free again when the step is over.
 * A step that led to another app may never hear from it: so the button is free too when the page shows again,
 * unless what was sent is still on its way.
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
      throwFault(failure)
    } finally {
      if (mine === newest) isSending.value = false
    }
  }

  onShow(() => {
    if (!isChanging()) isSending.value = false
  })
  return { isSending: readonly(isSending), send }
}
