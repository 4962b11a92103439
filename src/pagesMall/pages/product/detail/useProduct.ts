import { ref, shallowRef } from 'vue'
import { type Answer, isSignedOut } from '@/common/answers'
import { driverPointsInfo, integralAccountInfo } from '@/common/api/customer'
import { lifeMaterialSaleGetInfo, materialSaleOrderGetInfo, pointsMallSaleGetInfo } from '@/common/api/mall'
import { getBaseUrl } from '@/common/env'
import { useDelay } from '@/common/use/useDelay'
import { useOnward } from '@/common/use/useOnward'
import { throwFault } from '@/common/util/fault'
import { goWebview } from '@/common/util/openPages'
import { QVSUpdateTitle, setTokenToLogin } from '@/features/bridge/driverApp'
import { type Sku, defaultSku } from '@/features/mall/specs'
import { useGoodsCoupons } from '@/features/mall/useGoodsCoupons'
import { onLoad, usePage } from '@/shell/lifecycle'
import { pageUrl, redirectTo } from '@/shell/navigation'
import { hideToast } from '@/shell/toast'
import { useStore } from '@/store'
import { type Product, modeOf, productOf, snapshotOf } from './product'

/** The coupons get so long to arrive, so that the price doesn't change under the reader's eyes. */
const COUPONS_HEAD_START = 500

/** Loads what the product page shows, in the mode that its address names. */
export function useProduct() {
  const page = usePage()
  const store = useStore()
  const onward = useOnward()
  const delay = useDelay()
  const { id = '', orderId = '', specId, pType } = page.query
  const mode = modeOf(pType)

  const product = shallowRef<Product>()
  /** The SKU that the page opens on. A snapshot has none. */
  const firstSku = shallowRef<Sku>()
  const userPoints = ref(0)
  const coupons = useGoodsCoupons()
  let loadCoupons = async () => {}

  async function getUserPoints() {
    const answer = await (store.isDriverApp ? driverPointsInfo() : integralAccountInfo()).catch(throwFault)
    if (answer) userPoints.value = Number(answer.data?.points) || 0
  }

  /** Something else takes the page's place, but never that of a page that was opened since. */
  async function giveWay() {
    if (mode === 'point' && onward.isHere()) hideToast()
    await onward.untilUncovered()
    if (!onward.isHere()) return
    if (mode !== 'point') return redirectTo(pageUrl('/pagesMall/pages/product/detailNone', { productId: id }))
    const address = pageUrl(`${getBaseUrl('member_url')}/pages/mall/shopMall/remove`, { appTitle: '商品已下架' })
    return goWebview(address, true, 'redirectTo')
  }

  async function getOrderInfo() {
    const [sale, order] = await Promise.all([lifeMaterialSaleGetInfo(id), materialSaleOrderGetInfo(orderId)])
    product.value = (sale.data && order.data && snapshotOf(sale.data, order.data, specId)) ?? undefined
    if (!product.value) await giveWay()
  }

  async function getProductInfo() {
    const { data } = await (mode === 'point' ? pointsMallSaleGetInfo : lifeMaterialSaleGetInfo)(id, { lookAdd: true })
    const loaded = data && productOf(data)
    const sku = loaded && defaultSku(loaded.specs, mode === 'point')
    if (!sku) return giveWay()
    if (page.isClosed) return

    const goods = { businessId: loaded.businessId, saleId: id, goodsId: sku.id, goodsAmount: Number(sku.salePrice) }
    if (mode === 'shop') loadCoupons = () => coupons.getGoodCoupon(goods)
    void loadCoupons()
    if (store.isDriverApp) QVSUpdateTitle({ title: loaded.saleName })
    else page.title.value = loaded.saleName

    await delay(COUPONS_HEAD_START)
    firstSku.value = sku
    product.value = loaded
  }

  onLoad(async (query) => {
    await setTokenToLogin(query)
    if (mode === 'point' && store.isLogin) void getUserPoints()
    try {
      await (mode === 'snapshot' ? getOrderInfo() : getProductInfo())
    } catch (failure) {
      throwFault(failure)
      // The sign-in page is on its way then.
      if (!isSignedOut((failure ?? {}) as Answer)) await giveWay()
    }
  })

  return { id, mode, product, firstSku, userPoints, coupons, reloadCoupons: () => loadCoupons() }
}
