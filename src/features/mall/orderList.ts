import { switchTab } from '@/shell/navigation'
import { useStore } from '@/store'

/** Shows the mall's orders. The order tab reads `type` when it loads, and `businessCode` when it is shown again. */
export function goToOrderList() {
  useStore().updateOrderOpenListType({ type: 'SHOP', businessCode: 'SHOP' })
  return switchTab('/pages/order/index?type=SHOP')
}
