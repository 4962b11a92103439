import { type Ref, ref, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import {
  type CartLine,
  type MaterialBusinessConfig,
  customerCouponListForOrder,
  lifeShoppingCartGoodsEdit,
  lifeShoppingCartGoodsList,
} from '@/common/api/mall'
import { useLoadState } from '@/common/loading/loadState'
import { useNewest } from '@/common/loading/useNewest'
import { rethrowBug } from '@/common/rethrowBug'
import { alert } from '@/common/showing/toast'
import { type CouponChoice, openCouponChooser, splitCoupons } from '@/features/coupon/chooser'
import { writeInTurn } from '@/features/mall/cartWrites'
import { countOf } from '@/features/mall/price'
import { t } from '@/locale'
import { type Wish, loadGoods } from './goods'
import {
  type Group,
  countLines,
  groupsOfCart,
  isSameId,
  shortLineIn,
  straysOfCart,
  wantedOf,
  withLinesOf,
  withQuantity,
} from './groups'
import { mallOrders } from './orders'
import type { AppliedCoupon, PricedOrder } from './pricing'
import { couponParamsOf } from './requests'

type Parts = {
  wish: Wish
  groups: Ref<Group[]>
  businessConfigs: Ref<MaterialBusinessConfig[]>
  coupon: Ref<AppliedCoupon | undefined>
  /**
   * The passenger's choice: a coupon's id, which counts until the next change of a quantity, or an empty text for none.
   */
  chosenCouponId: Ref<Id | undefined>
  order: Ref<PricedOrder>
}

/**
 * The parts of the order that the back end decides: the coupons that fit, and the amounts of the cart's lines. Only the
 * newest change counts.
 */
export function usePrices({ wish, groups, businessConfigs, coupon, chosenCouponId, order }: Parts) {
  const newest = useNewest()
  const isFromCart = wish.kind === 'cart'
  const isSettled = ref(false)
  const { state, refusal, begin, endFailed } = useLoadState(() => isSettled.value)
  const coupons = shallowRef(splitCoupons([]))
  let couponParams: ReturnType<typeof couponParamsOf> | undefined
  let isWaiting = Boolean(wish.product.isWaiting)
  /** The order was refused, so the goods have changed. */
  let areOutdated = false
  /** Lines that are ticked in the cart but aren't part of the order. The next write unticks them. */
  let strays: CartLine[] = []
  let writes = 0
  let lastSteps: () => Promise<void>

  /** Goods that are in no cart any more may have been ordered by the last try, if its answer was lost. */
  const tellOfLines = (loss: string) => alert(t(mallOrders.mayExist() ? 'ordering.mayBePlaced' : loss))
  const tellOfStock = (left: number) => alert(`${t('product.stockLeft')}${left}`)

  function take(renewed: Group[], loss = 'mall.shopCart.productExpired') {
    if (countLines(renewed) < countLines(groups.value)) tellOfLines(loss)
    groups.value = renewed
  }

  /** Says so if the order begins with less than the passenger has asked for. */
  function tellOfLack() {
    const [line] = groups.value.flatMap(({ lines }) => lines)
    const left = line ? wantedOf(line, line) : 0
    if (isFromCart && countLines(groups.value) < wish.productIds.length) tellOfLines('ordering.cartChanged')
    if (wish.kind === 'buyNow' && left < countOf(wish.product.quantity)) tellOfStock(left)
  }

  async function getCouponList() {
    couponParams = couponParamsOf(order.value)
    const { data } = await newest(customerCouponListForOrder(couponParams))
    coupons.value = splitCoupons(data)
    const { couponList } = coupons.value
    const chosen = couponList.find(({ id }) => isSameId(id, chosenCouponId.value))
    coupon.value = chosenCouponId.value === '' ? undefined : (chosen ?? couponList[0])
    if (!isWaiting || !data?.length) return
    isWaiting = false
    alert(t('life.submitOrder.getACoupon'))
  }

  async function getShopCartList() {
    const pricedFor = coupon.value ? { customerCouponId: coupon.value.id } : ({ noCouponFlag: 1 } as const)
    const { rows } = await newest(lifeShoppingCartGoodsList({ checkedStatus: 1, ...pricedFor }))
    take(withLinesOf(groupsOfCart(rows, wish.productIds), groups.value))
  }

  /**
   * Writes the order's lines into the cart. If several changes wait, only the newest is written. Gives false if it is
   * refused.
   */
  function writeCart(): Promise<boolean> {
    const mine = ++writes
    const bought = order.value.buyList.flatMap((group) => group.shoppingCartGoodsList)
    const lines = [...bought, ...strays.map((line) => ({ ...line, checkedStatus: 0 }))]
    return writeInTurn(async () => mine !== writes || Boolean(await lifeShoppingCartGoodsEdit(lines).catch(rethrowBug)))
  }

  /**
   * Loads the lines' prices. The cart may hold other goods than those for which the coupons were chosen, for example
   * when a line has gone off sale.
   */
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
    const anew = await newest(loadGoods(wish))
    businessConfigs.value = anew.businessConfigs
    const left = withLinesOf(anew.groups, groups.value, wantedOf)
    const short = shortLineIn(left, groups.value)
    if (short) tellOfStock(short.quantity)
    take(left, isFromCart ? 'ordering.cartChanged' : undefined)
    strays = straysOfCart(anew.rows, groups.value)
    areOutdated = false
  }

  async function saveAndPrice() {
    if (areOutdated) await renewGoods()
    const isToSave = isFromCart && groups.value.length > 0
    // After a refused write the coupons are loaded for the cart's real contents.
    if (isToSave) {
      if (await newest(writeCart())) strays = []
      else await getShopCartList()
    }
    await priceAnew()
  }

  /**
   * Loads everything again after a refused order. The passenger's choices stay, except for pieces that no longer exist.
   */
  function renew() {
    areOutdated = true
    return settle(saveAndPrice)
  }

  /** The lack is told last, since the coupons have a message too. */
  const start = () => settle(() => priceAnew().then(tellOfLack))

  /** Runs these steps. If one fails, the order stays unsettled and can't be placed. */
  async function settle(steps: typeof lastSteps) {
    lastSteps = steps
    isSettled.value = false
    begin()
    try {
      await steps()
      isSettled.value = true
    } catch (failure) {
      endFailed(failure)
      rethrowBug(failure)
    }
  }

  function handleChangeNum(lineId: Id, quantity: number) {
    groups.value = withQuantity(groups.value, lineId, quantity)
    if (chosenCouponId.value) chosenCouponId.value = undefined
    void settle(saveAndPrice)
  }

  function selectCoupon({ userCouponId: id, userCouponAmount: discountAmount }: CouponChoice) {
    coupon.value = id ? { id, discountAmount } : undefined
    // If no coupon fits, confirming "none" declines nothing, and a larger order gets its coupon.
    chosenCouponId.value = id || (coupons.value.couponList.length > 0 ? '' : undefined)
    void settle(priceLines)
  }

  async function goCouponPage() {
    // The lists still show the coupons' discounts from before the change.
    if (!isSettled.value) return alert(t('mall.order.calculatTip'))
    await openCouponChooser({ ...coupons.value, couponId: coupon.value?.id, params: couponParams! }, selectCoupon)
  }

  return {
    isSettled,
    state,
    refusal,
    coupons,
    start,
    retry: () => settle(lastSteps),
    renew,
    handleChangeNum,
    goCouponPage,
  }
}
