import { ref, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import { lifeMaterialSaleGetInfo } from '@/common/api/mall'
import { useNewest } from '@/common/loading/useNewest'
import { rethrowBug } from '@/common/rethrowBug'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { accMul } from '@/common/text/number'
import { type Sku, type Specs, skuOf, specsOf, valuesOf } from '@/features/mall/specs'
import { useGoodsCoupons } from '@/features/mall/useGoodsCoupons'
import { t } from '@/locale'
import type { Line } from './lines'

/**
 * A copy of a line while its variant and quantity are chosen again. `write` tells whether the back end has accepted it.
 */
export function useLineEditor(write: (line: Line) => Promise<boolean>) {
  const newest = useNewest()
  const withIndicator = useIndicator()
  const coupons = useGoodsCoupons()
  const isShow = ref(false)
  const line = shallowRef<Line>()
  const specs = shallowRef<Specs>()
  let openings = 0

  async function getInfo(saleId: Id) {
    const ask = () => lifeMaterialSaleGetInfo(saleId)
    const product = (await newest(specs.value ? ask() : withIndicator(ask)).catch(rethrowBug))?.data
    if (!product) return
    specs.value = specsOf(product)
    const { goodsId, salePrice, quantity } = line.value!
    await coupons.getGoodCoupon({
      businessId: product.businessId,
      saleId,
      goodsId,
      goodsAmount: accMul(salePrice, quantity),
    })
  }

  function open(opened: Line) {
    // For the same product the options stay in sight while they load again.
    if (String(opened.saleId) !== String(line.value?.saleId)) specs.value = undefined
    coupons.clear()
    openings++
    line.value = opened
    isShow.value = true
    void getInfo(opened.saleId)
  }

  function choose({ id, goodsFileIdUrl, specsName, specsIds, salePrice, stock }: Sku) {
    line.value = { ...line.value!, goodsId: id, goodsFileIdUrl, specsName, specsIds, salePrice, stock }
  }

  const setQuantity = (quantity: number) => void (line.value = { ...line.value!, quantity })

  const { isSending, send: confirm } = useSending(async () => {
    const opening = openings
    if (!specs.value || !skuOf(specs.value, valuesOf(line.value!))) return alert(t('mall.shopCart.selectProduct'))
    // The passenger may have opened another line while this one was being saved.
    if ((await write(line.value!)) && opening === openings) isShow.value = false
  })

  return { isShow, line, specs, bestCoupon: coupons.bestCoupon, isSending, open, choose, setQuantity, confirm }
}
