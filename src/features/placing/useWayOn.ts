import { useOnward } from '@/common/sending/useOnward'
import { storedUser } from '@/common/token'
import { t } from '@/locale'
import { endWayForward } from '@/shell/browserSteps'
import { showDialog } from '@/shell/dialog'
import { onUnload } from '@/shell/lifecycle'
import { currentPage } from '@/shell/navigation'

export type Ways = {
  /** Opens the next page from the page that has ordered. */
  here: () => unknown
  /** Opens the order for a passenger who has closed that page. */
  away: () => unknown
  /** Called when the passenger sees the order, or has been told of it. */
  onLed?: () => void
}

/**
 * The last step of every order, which opens it. If another page covers the one that has ordered, this waits until that
 * page is back. A passenger who has closed it may think that nothing was ordered and may miss a toast, so a dialog
 * offers the order. Another passenger is never told.
 *
 * `isOut` tells whether an order is on its way.
 */
export function useWayOn(isOut = () => false) {
  const { isHere, untilUncovered } = useOnward()
  let isWaiting = false

  // The browser's «forward» would open the finished form again, and one press would order the same once more.
  onUnload(() => {
    if (isWaiting || isOut()) void endWayForward()
  })

  return async function wayOn({ here, away, onLed }: Ways) {
    const passenger = storedUser()?.id
    isWaiting = true
    await untilUncovered()
    isWaiting = false
    if (storedUser()?.id !== passenger) return
    if (isHere()) {
      onLed?.()
      return here()
    }
    const { confirm } = await showDialog({
      content: t('travel.common.hasBeenSubmitted'),
      confirmText: t('booking.order.view'),
      cancelText: t('shell.close'),
    })
    onLed?.()
    if (confirm) await away()
    else currentPage().run('change')
  }
}
