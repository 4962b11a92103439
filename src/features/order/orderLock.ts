import { storedToken } from '@/common/token'
import { alert } from '@/common/util/toast'
import { t } from '@/locale'

/**
 * One order at a time on all pages of a business, since the last is still on its way when the passenger has gone back
 * and begun again. A sign-out forgets it.
 */
export function orderLock() {
  let sender = ''
  const isOut = () => sender !== '' && sender === storedToken()

  /** Gives nothing while another order is out, of which it tells, or when the passenger has signed out meanwhile. */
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
