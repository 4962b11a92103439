import { isUnanswered } from '@/common/request'
import { t } from '@/locale'
import { networkType } from '@/platform/network'
import { showDialog } from '@/shell/dialog'
import { hideToast } from '@/shell/toast'
import { type OrdersOf, openOrderTab } from './orderTab'

export async function offerOrders(content: string, orders: OrdersOf) {
  hideToast()
  const { confirm } = await showDialog({ content, confirmText: t('ordering.viewOrders'), cancelText: t('shell.close') })
  if (confirm) await openOrderTab(orders)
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
