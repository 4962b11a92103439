import { shallowRef, watch } from 'vue'
import { type Coupon, listGoodsUsableCoupon } from '@/common/api/coupon'
import type { SaleGoodsSpec } from '@/common/api/deals'
import { useNewest } from '@/common/loading/useNewest'
import { rethrowBug } from '@/common/rethrowBug'
import { useStore } from '@/store'

/** The coupons for a package that the passenger holds or can claim, the best first. */
export function useOffers(saleId: string, specOf: () => SaleGoodsSpec | undefined) {
  const store = useStore()
  const newest = useNewest()
  const list = shallowRef<Coupon[]>([])

  async function load() {
    const spec = specOf()
    if (!spec || !store.isLogin) return
    const query = { saleId, goodsId: spec.goodsId, applicableValue: 'SALE', goodsAmount: spec.minPrice } as const
    const answer = await newest(listGoodsUsableCoupon(query)).catch(rethrowBug)
    if (answer)
      list.value = (answer.data ?? []).map((one) => ({ ...one, receiveStatus: one.receivedValidEndTime ? '2' : '1' }))
  }

  // Drops the coupons of the last passenger.
  watch(
    () => store.isLogin,
    () => {
      newest.drop()
      list.value = []
      void load()
    },
  )
  return { list, load }
}
