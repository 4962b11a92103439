import { computed, watch } from 'vue'
import { lifeShoppingCartGoodsCount } from '@/common/api/mall'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import { asFromHere } from '@/common/request'
import { useStore } from '@/store'
import { whenCartIsWritten } from './cartWrites'

/** The number of lines in the passenger's cart, loaded at each show. After a failure the last number stays. */
export function useCartCount() {
  const store = useStore()
  const count = useRecord(async () => {
    const ask = asFromHere(lifeShoppingCartGoodsCount)
    await whenCartIsWritten()
    return Number((await ask()).data) || 0
  })

  function getShopCartNumber() {
    if (store.isLogin) void count.load()
  }

  onShowOrChange(getShopCartNumber)
  // In a driver app the driver is signed in only after the page has shown.
  watch(
    () => store.isLogin,
    (isLogin) => (isLogin ? getShopCartNumber() : count.clear()),
  )
  return { cartNum: computed(() => count.record.value ?? 0), getShopCartNumber }
}
