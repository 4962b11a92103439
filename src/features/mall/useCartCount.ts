import { computed, watch } from 'vue'
import { lifeShoppingCartGoodsCount } from '@/common/api/mall'
import { useRecord } from '@/common/use/useRecord'
import { onShow } from '@/shell/lifecycle'
import { useStore } from '@/store'

/** How many lines the passenger's cart has, read anew at each show. A failure leaves the last count. */
export function useCartCount() {
  const store = useStore()
  const count = useRecord(async () => Number((await lifeShoppingCartGoodsCount()).data) || 0)

  function getShopCartNumber() {
    if (store.isLogin) void count.load()
  }

  onShow(getShopCartNumber)
  // A driver app signs its driver in only after the page has shown.
  watch(
    () => store.isLogin,
    (isLogin) => (isLogin ? getShopCartNumber() : count.clear()),
  )
  return { cartNum: computed(() => count.record.value ?? 0), getShopCartNumber }
}
