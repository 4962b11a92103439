import { alert } from '@/common/showing/toast'
import { storedToken } from '@/common/token'
import { t } from '@/locale'

/**
 * Allows one order at a time on all pages of a business, since the last one may still be on its way when the passenger
 * goes back and begins again. A sign-out ends the lock.
 */
export function orderLock() {
  let sender = ''
  const isOut = () => sender !== '' && sender === storedToken()

  /**
   * Sends an order. Gives nothing if another order is out, which the passenger is told, or if the passenger has signed
   * out meanwhile.
   */
  async function send<Order>(submit: () => Promise<Order>): Promise<Order | undefined> {
    if (isOut()) return void alert(t('booking.order.stillOut'))
    const mine = (sender = storedToken())
    try {
      const order = await submit()
      return storedToken() === mine ? order : undefined
    } finally {
      if (sender === mine) sender = ''
    }
  }

  return { isOut, send }
}
