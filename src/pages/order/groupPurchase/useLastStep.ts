import { useBack } from '@/common/use/useBack'
import { useDelay } from '@/common/use/useDelay'
import { useOnward } from '@/common/use/useOnward'
import { useSecondTap } from '@/common/use/useSecondTap'
import { useSending } from '@/common/use/useSending'
import { alert } from '@/common/util/toast'

const TIME_TO_READ = 1500

/**
 * The button of a form that leads back to its order: it is locked until the request has failed or the page has gone.
 * `request` gives nothing where the form can't be sent.
 */
export function useLastStep(request: () => Promise<unknown> | undefined, success: () => string) {
  const [delay, goBack, isSecondTap] = [useDelay(), useBack(), useSecondTap()]
  const { untilUncovered } = useOnward()

  const { isSending, send } = useSending(async () => {
    const sent = request()
    if (!sent) return
    await sent
    alert(success())
    await delay(TIME_TO_READ)
    await untilUncovered()
    await goBack()
  })

  return { isSending, submit: () => void (isSecondTap() || send()) }
}
