import { computed, watch } from 'vue'
import type { Id } from '@/common/api/call'
import { type Coupon, listGoodsUsableCoupon } from '@/common/api/coupon'
import { useRecord } from '@/common/loading/useRecord'
import { useStore } from '@/store'
import { bestCouponOf, isUnclaimed } from './couponPrice'

type Goods = { businessId: Id; saleId: Id; goodsId: Id; goodsAmount: number }

/** The coupons for some pieces of an SKU, which a signed-in passenger holds or can claim. */
export function useGoodsCoupons() {
  const store = useStore()
  let goods: Goods | undefined

  const { record, load, clear } = useRecord(async () => {
    const { goodsAmount } = goods!
    const { data } = await listGoodsUsableCoupon({ ...goods!, applicableValue: 'SHOP' })
    const list: Coupon[] = (data ?? []).map((one) => ({ ...one, receiveStatus: isUnclaimed(one) ? '1' : '2' }))
    return { list, best: bestCouponOf(list, goodsAmount) }
  })

  async function getGoodCoupon(asked: Goods) {
    goods = asked
    if (store.isLogin) await load()
  }

  // Drops the coupons of the last passenger.
  watch(
    () => store.isLogin,
    () => {
      clear()
      if (goods) void getGoodCoupon(goods)
    },
  )

  return {
    couponList: computed(() => record.value?.list ?? []),
    bestCoupon: computed(() => record.value?.best),
    getGoodCoupon,
    clear,
  }
}
