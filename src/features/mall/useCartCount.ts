import { computed, watch } from 'vue'
import { lifeShoppingCartGoodsCount } from '@/common/api/mall'
import { asFromHere } from '@/common/request'
import { useRecord } from '@/common/use/useRecord'
import { onShow } from '@/shell/lifecycle'
import { useStore } from '@/store'
import { cartIsWritten } from './cartWrites'

/** How many lines the passenger's cart has, read anew at each show. A failure leaves the last count. */
export function useCartCount() {
  const store = useStore()
  const count = useRecord(async () => {
    const ask = asFromHere(lifeShoppingCartGoodsCount)
    await cartIsWritten()
    return Number((await ask()).data) || 0
  })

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
