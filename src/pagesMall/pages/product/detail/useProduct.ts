import { computed, watch } from 'vue'
import { isRefused } from '@/common/answers'
import { driverPointsInfo, integralAccountInfo } from '@/common/api/customer'
import { lifeMaterialSaleGetInfo, materialSaleOrderGetInfo, pointsMallSaleGetInfo } from '@/common/api/mall'
import { getBaseUrl } from '@/common/env'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import { goWebview } from '@/common/opening/openPages'
import { inBackground } from '@/common/request'
import { unlessRefused } from '@/common/sending/unlessRefused'
import { useOnward } from '@/common/sending/useOnward'
import { useDelay } from '@/common/time/useDelay'
import { QVSUpdateTitle, setTokenToLogin } from '@/features/bridge/driverApp'
import { type Sku, defaultSku } from '@/features/mall/specs'
import { useGoodsCoupons } from '@/features/mall/useGoodsCoupons'
import { onLoad, usePage } from '@/shell/lifecycle'
import { pageUrl, redirectTo } from '@/shell/navigation'
import { hideToast } from '@/shell/toast'
import { useStore } from '@/store'
import { type Product, modeOf, productOf, snapshotOf } from './product'

/** Milliseconds that the page waits for the coupons, so that the price doesn't change while the passenger reads it. */
const COUPONS_HEAD_START = 500

/** `firstSku` is the SKU that the page opens with. A snapshot has none. */
type Shown = { product: Product; firstSku?: Sku }

/** Loads the product page's data, for the mode in its address. */
export function useProduct() {
  const page = usePage()
  const store = useStore()
  const onward = useOnward()
  const delay = useDelay()
  const { id = '', orderId = '', specId, pType } = page.query
  const mode = modeOf(pType)

  const points = useRecord(async () => {
    const { data } = await (store.isDriverApp ? driverPointsInfo() : integralAccountInfo())
    return Number(data?.points) || 0
  })
  const coupons = useGoodsCoupons()
  let loadCoupons = async () => {}

  /**
   * Opens another page in place of this one, but never in place of a page that was opened since. A product that was
   * shown stays: at a return the back end may just be busy, and the passenger would lose the chosen variant.
   */
  async function giveWay() {
    if (loading.record.value) return
    if (mode === 'point' && onward.isHere()) hideToast()
    await onward.untilUncovered()
    if (!onward.isHere()) return
    if (mode !== 'point') return redirectTo(pageUrl('/pagesMall/pages/product/detailNone', { productId: id }))
    const address = pageUrl(`${getBaseUrl('member_url')}/pages/mall/shopMall/remove`, { appTitle: '商品已下架' })
    return goWebview(address, true, 'redirectTo')
  }

  /**
   * Loads a snapshot. It is needed in a dispute, when the seller may have withdrawn the product, so the order's own
   * data are enough.
   */
  async function getOrderInfo(): Promise<Shown | undefined> {
    const asking = inBackground(new AbortController().signal, () => lifeMaterialSaleGetInfo(id))
    const [sale, order] = await Promise.all([unlessRefused(asking), materialSaleOrderGetInfo(orderId)])
    const product = order.data && snapshotOf(sale?.data, order.data, specId)
    return product ? { product } : undefined
  }

  async function getProductInfo(): Promise<Shown | undefined> {
    const before = loading.record.value?.firstSku?.id
    const ask = mode === 'point' ? pointsMallSaleGetInfo : lifeMaterialSaleGetInfo
    // Only the first load counts as a visit.
    const { data } = await ask(id, before === undefined ? { lookAdd: true } : undefined)
    const product = data && productOf(data)
    const firstSku =
      product && (product.specs.skus.find((sku) => sku.id === before) ?? defaultSku(product.specs, mode === 'point'))
    if (!firstSku || page.isClosed) return

    const { businessId, saleName } = product
    const goods = { businessId, saleId: id, goodsId: firstSku.id, goodsAmount: Number(firstSku.salePrice) }
    if (mode === 'shop') loadCoupons = () => coupons.getGoodCoupon(goods)
    const couponsCome = loadCoupons()
    if (store.isDriverApp) QVSUpdateTitle({ title: saleName })
    else page.title.value = saleName

    await Promise.race([couponsCome, delay(COUPONS_HEAD_START)])
    return { product, firstSku }
  }

  const loading = useRecord(async () => {
    try {
      const shown = await (mode === 'snapshot' ? getOrderInfo() : getProductInfo())
      if (!shown) await giveWay()
      return shown
    } catch (failure) {
      if (isRefused(failure)) await giveWay()
      throw failure
    }
  })

  const signedIn = setTokenToLogin(page.query)
  async function load() {
    await signedIn
    if (mode === 'point' && store.isLogin) void points.load()
    await loading.load()
  }

  if (mode === 'snapshot') onLoad(load)
  else onShowOrChange(load)
  watch(() => store.isLogin, points.clear)

  return {
    id,
    mode,
    loading,
    product: computed(() => loading.record.value?.product),
    firstSku: computed(() => loading.record.value?.firstSku),
    userPoints: computed(() => points.record.value ?? 0),
    coupons,
    reloadCoupons: () => loadCoupons(),
  }
}
