import { storedToken } from '@/common/token'
import { t } from '@/locale'
import { showDialog } from '@/shell/dialog'

/**
 * The orders of one business: one at a time on all its pages, since the last is still on its way when the passenger has
 * gone back and begun again. A sign-out forgets it.
 */
export function oneAtATime() {
  let sender = ''

  /** Ends with nothing when the passenger has signed out meanwhile. */
  async function send<Order>(place: () => Promise<Order>): Promise<Order | undefined> {
    const mine = (sender = storedToken())
    try {
      const order = await place()
      return storedToken() === mine ? order : undefined
    } finally {
      if (sender === mine) sender = ''
    }
  }

  return { isOut: () => sender !== '' && sender === storedToken(), send }
}

/** Who has gone back may think that nothing was ordered, and a toast is easily missed. */
export async function offerOrder(
  open: () => unknown,
  content = t('travel.common.hasBeenSubmitted'),
  confirmText = t('booking.order.view'),
) {
  const { confirm } = await showDialog({ content, confirmText, cancelText: t('shell.close') })
  if (confirm) await open()
}
