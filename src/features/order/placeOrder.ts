import { isUnanswered } from '@/common/request'
import { t } from '@/locale'
import { networkType } from '@/platform/network'
import { hideToast } from '@/shell/toast'
import { offerOrder } from './oneAtATime'
import { type OrdersOf, openOrderTab } from './orderTab'

export function offerOrders(content: string, orders: OrdersOf) {
  hideToast()
  return offerOrder(() => openOrderTab(orders), content, t('ordering.viewOrders'))
}

/** Who thinks that nothing was ordered orders again: where only the answer is lost, the passenger is told to look first. */
export async function placeOrder<Order>(place: () => Promise<Order>, orders: OrdersOf): Promise<Order> {
  const isOffline = (await networkType()) === 'none'
  try {
    return await place()
  } catch (failure) {
    if (isUnanswered(failure) && !isOffline) void offerOrders(t('ordering.mayBePlaced'), orders)
    throw failure
  }
}
