import { useBackAfter } from '@/common/use/useBack'
import { useSecondTap } from '@/common/use/useSecondTap'
import { useSending } from '@/common/use/useSending'
import { alert } from '@/common/util/toast'

/**
 * The button of a form that leads back to its order: it is locked until the request has failed or the page has gone.
 * `request` gives nothing where the form can't be sent.
 */
export function useLastStep(request: () => Promise<unknown> | undefined, success: () => string) {
  const [goBack, isSecondTap] = [useBackAfter(), useSecondTap()]

  const { isSending, send } = useSending(async () => {
    const sent = request()
    if (!sent) return
    await sent
    alert(success())
    await goBack()
  })

  return { isSending, submit: () => void (isSecondTap() || send()) }
}
