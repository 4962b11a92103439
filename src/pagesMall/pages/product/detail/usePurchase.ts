import { type Ref, computed, ref } from 'vue'
import type { Id } from '@/common/api/call'
import type { Coupon } from '@/common/api/coupon'
import { type CartLine, lifeShoppingCartGoodsAdd, lifeShoppingCartGoodsList } from '@/common/api/mall'
import { inTime } from '@/common/loading/inTime'
import { signInUrl } from '@/common/opening/openPages'
import { isUnanswered } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { orDone } from '@/common/sending/orDone'
import { andReload } from '@/common/sending/reload'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { accMul } from '@/common/text/number'
import { noteCartWrite } from '@/features/mall/cartWrites'
import { willClaim } from '@/features/mall/couponPrice'
import { countOf, stockOf } from '@/features/mall/price'
import type { Sku } from '@/features/mall/specs'
import { t } from '@/locale'
import { usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl, prepareScreen } from '@/shell/navigation'
import { useStore } from '@/store'
import type { Mode, Product } from './product'

export type Action = 'cart' | 'buy'
/** The buttons of the sheet. */
export type Offer = Action | 'all'

type Shown = { mode: Mode; product: Ref<Product | undefined>; firstSku: Ref<Sku | undefined> }

const CONFIRMATION = '/pagesMall/pages/order/create'

async function linesOfCart(): Promise<CartLine[]> {
  const { rows } = await lifeShoppingCartGoodsList()
  return (rows ?? []).flatMap(({ cartGoodsList }) => cartGoodsList ?? [])
}

const piecesIn = (lines: CartLine[], sku: Id) =>
  countOf(lines.find(({ goodsId }) => String(goodsId) === String(sku))?.quantity)

/** The chosen SKU and quantity, the sheet for choosing them, and the steps that put them into the cart or an order. */
export function usePurchase({ mode, product, firstSku }: Shown, couponList: Ref<Coupon[]>, reloadCart: () => unknown) {
  const page = usePage()
  const store = useStore()
  const withIndicator = useIndicator()
  const chosen = ref<Id>()
  const sku = computed(() => product.value?.specs.skus.find(({ id }) => id === chosen.value) ?? firstSku.value)
  const quantity = ref(1)
  const isSpecShow = ref(false)
  const specBtnType = ref<Offer>('all')
  /** The cart when the sheet opened. It tells whether an addition without an answer has arrived. */
  let cartBefore: Promise<CartLine[] | void>

  function open(offer: Offer) {
    specBtnType.value = offer
    isSpecShow.value = true
    if (offer !== 'cart') prepareScreen(CONFIRMATION)
    if (offer !== 'buy' && store.isLogin) cartBefore = inTime(linesOfCart, { isQuiet: true }).catch(rethrowBug)
  }

  async function addToCart({ id, saleId }: Sku) {
    const [before, added] = [cartBefore, quantity.value]
    const add = () => noteCartWrite(lifeShoppingCartGoodsAdd({ goodsId: id, quantity: added, saleId }))
    async function isAdded(failure: unknown) {
      if (!isUnanswered(failure)) return false
      const [earlier, now] = await Promise.all([before, linesOfCart()])
      return earlier ? piecesIn(now, id) >= piecesIn(earlier, id) + added : false
    }
    await andReload(
      withIndicator(() => orDone(add, isAdded)),
      reloadCart,
    )
    alert(t('mainMall.productDetail.addSuccess'))
  }

  function buy({ id: specId, salePrice }: Sku) {
    const { id, businessId } = product.value!
    const isWaiting = willClaim(couponList.value, accMul(quantity.value, salePrice))
    const productInfo = { id, specId, quantity: quantity.value, businessId, isWaiting }
    return navigateTo(pageUrl(CONFIRMATION, { detailType: mode, pType: 'detail', productInfo }))
  }

  const { send: handleConfirmProduct } = useSending(async (action: Action) => {
    // The sheet closes at the first tap, so a second one does nothing.
    if (!isSpecShow.value || !sku.value) return
    const stock = stockOf(sku.value)
    if (mode !== 'point' && quantity.value > stock) return alert(`${t('product.stockLeft')}${stock}`)
    isSpecShow.value = false
    if (!store.isLogin) await navigateTo(signInUrl(page.path))
    else await (action === 'cart' ? addToCart : buy)(sku.value)
  })

  const choose = ({ id }: Sku) => void (chosen.value = id)
  return { sku, quantity, isSpecShow, specBtnType, open, choose, handleConfirmProduct }
}
