import { storedUser } from '@/common/token'
import { useOnward } from '@/common/use/useOnward'
import { t } from '@/locale'
import { showDialog } from '@/shell/dialog'
import { tellOrderTold } from './orderTold'

export type Ways = {
  /** Leads on from the page that has ordered. */
  here: () => unknown
  /** Opens the order for who has closed that page. */
  away: () => unknown
  /** The passenger has the order before them, or has been told of it. */
  onLed?: () => void
}

/**
 * The end of every order. A page that lies under another one leads on when it is back. Who has closed it may think that
 * nothing was ordered, and a toast is easily missed: a dialog offers the order. The next passenger hears nothing of it.
 */
export function useWayOn() {
  const { isHere, untilUncovered } = useOnward()

  return async function wayOn({ here, away, onLed }: Ways) {
    const passenger = storedUser()?.id
    await untilUncovered()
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
    else tellOrderTold()
  }
}
