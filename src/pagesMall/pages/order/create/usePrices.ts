import { type Ref, ref, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import {
  type CartLine,
  type MaterialBusinessConfig,
  customerCouponListForOrder,
  lifeShoppingCartGoodsEdit,
  lifeShoppingCartGoodsList,
} from '@/common/api/mall'
import { useLoadState } from '@/common/use/load'
import { useNewest } from '@/common/use/useNewest'
import { throwFault } from '@/common/util/fault'
import { alert } from '@/common/util/toast'
import { type CouponChoice, openCouponChooser, splitCoupons } from '@/features/coupon/chooser'
import { writeInTurn } from '@/features/mall/cartWrites'
import { t } from '@/locale'
import { type Wish, loadAnew } from './goods'
import { type Group, countLines, groupsOfCart, straysOfCart, wantedOf, withLinesOf, withQuantity } from './groups'
import { mallOrders } from './orders'
import type { AppliedCoupon, PricedOrder } from './pricing'
import { couponParamsOf } from './requests'

type Parts = {
  wish: Wish
  groups: Ref<Group[]>
  businessConfigs: Ref<MaterialBusinessConfig[]>
  coupon: Ref<AppliedCoupon | undefined>
  /** The passenger wants none, though some would fit. */
  isCouponDeclined: Ref<boolean>
  order: Ref<PricedOrder>
}

/** What the back end has a say in: the coupons that fit, and the amounts of the cart's lines. Only the newest change counts. */
export function usePrices({ wish, groups, businessConfigs, coupon, isCouponDeclined, order }: Parts) {
  const newest = useNewest()
  const isFromCart = wish.kind === 'cart'
  const isSettled = ref(false)
  const { state, refusal, begin, endFailed } = useLoadState(() => isSettled.value)
  const coupons = shallowRef(splitCoupons([]))
  let couponParams: ReturnType<typeof couponParamsOf> | undefined
  let isWaiting = Boolean(wish.product.isWaiting)
  /** The order was refused, so the goods aren't what they were. */
  let areOutdated = false
  /** Ticked in the cart, and no part of the order: the next write unticks them. */
  let strays: CartLine[] = []
  let writes = 0
  let lastSteps: () => Promise<void>

  function take(renewed: Group[]) {
    // Goods that are in nobody's cart any more may have been ordered by the last try.
    const reason = mallOrders.mayExist() ? 'ordering.mayBePlaced' : 'mall.shopCart.productExpired'
    if (countLines(renewed) < countLines(groups.value)) alert(t(reason))
    groups.value = renewed
  }

  async function getCouponList() {
    couponParams = couponParamsOf(order.value)
    const { data } = await newest(customerCouponListForOrder(couponParams))
    coupons.value = splitCoupons(data)
    coupon.value = isCouponDeclined.value ? undefined : coupons.value.couponList[0]
    if (!isWaiting || !data?.length) return
    isWaiting = false
    alert(t('life.submitOrder.getACoupon'))
  }

  async function getShopCartList() {
    const pricedFor = coupon.value ? { customerCouponId: coupon.value.id } : ({ noCouponFlag: 1 } as const)
    const { rows } = await newest(lifeShoppingCartGoodsList({ checkedStatus: 1, ...pricedFor }))
    take(withLinesOf(groupsOfCart(rows, wish.productIds), groups.value))
  }

  /** Of changes that wait for their turn only the newest is written. False: refused. */
  function writeCart(): Promise<boolean> {
    const mine = ++writes
    const bought = order.value.buyList.flatMap((group) => group.shoppingCartGoodsList)
    const lines = [...bought, ...strays.map((line) => ({ ...line, checkedStatus: 0 }))]
    return writeInTurn(async () => mine !== writes || Boolean(await lifeShoppingCartGoodsEdit(lines).catch(throwFault)))
  }

  /** The cart may hold other goods than the coupons were rated for, for example when a line has gone off sale. */
  async function priceLines(): Promise<void> {
    if (!isFromCart) return
    await getShopCartList()
    if (order.value.orderTotalAmount !== couponParams?.totalAmount) await priceAnew()
  }

  async function priceAnew() {
    if (wish.kind === 'points' || groups.value.length === 0) return
    await getCouponList()
    await priceLines()
  }

  async function renewGoods() {
    const anew = await newest(loadAnew(wish))
    businessConfigs.value = anew.businessConfigs
    take(withLinesOf(anew.groups, groups.value, wantedOf))
    strays = straysOfCart(anew.rows, groups.value)
    areOutdated = false
  }

  async function saveAndPrice() {
    if (areOutdated) await renewGoods()
    const isToSave = isFromCart && groups.value.length > 0
    // After a refused write the coupons are asked for what the cart really holds.
    if (isToSave) {
      if (await newest(writeCart())) strays = []
      else await getShopCartList()
    }
    await priceAnew()
  }

  /** What the passenger chose stays, save pieces that are no longer there. */
  function renew() {
    areOutdated = true
    return settle(saveAndPrice)
  }

  /** Steps that fail leave the order unsettled. */
  async function settle(steps: typeof lastSteps) {
    lastSteps = steps
    isSettled.value = false
    begin()
    try {
      await steps()
      isSettled.value = true
    } catch (failure) {
      endFailed(failure)
      throwFault(failure)
    }
  }

  function handleChangeNum(lineId: Id, quantity: number) {
    groups.value = withQuantity(groups.value, lineId, quantity)
    void settle(saveAndPrice)
  }

  function selectCoupon({ userCouponId: id, userCouponAmount: discountAmount }: CouponChoice) {
    coupon.value = id ? { id, discountAmount } : undefined
    isCouponDeclined.value = !id && coupons.value.couponList.length > 0
    void settle(priceLines)
  }

  async function goCouponPage() {
    // The lists still hold what the coupons were worth before the change.
    if (!isSettled.value) return alert(t('mall.order.calculatTip'))
    await openCouponChooser({ ...coupons.value, couponId: coupon.value?.id, params: couponParams! }, selectCoupon)
  }

  return {
    isSettled,
    state,
    refusal,
    coupons,
    start: () => settle(priceAnew),
    retry: () => settle(lastSteps),
    renew,
    handleChangeNum,
    goCouponPage,
  }
}
