import { reactive, watch } from 'vue'
import {
  type SaleOrderAfter,
  lifeMaterialSaleOrderAfterCancelAfter,
  lifeMaterialSaleOrderAfterGetInfo,
  lifeMaterialSaleOrderAfterSubmitExpress,
} from '@/common/api/mall'
import { useConfirmedStep } from '@/common/use/useConfirmedStep'
import { useRecord } from '@/common/use/useRecord'
import { alert } from '@/common/util/toast'
import { QVSUpdateTitle } from '@/features/bridge/driverApp'
import { AFTER } from '@/features/mall/afterStatus'
import { tellRow } from '@/features/order/rowChanges'
import { t } from '@/locale'
import { onLoad, usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'
import { titleOf } from './display'

/** One after-sale request, its withdrawal and its return shipment. */
export function useAfterSale() {
  const store = useStore()
  const { orderId: requestId = '' } = usePage().query
  const loading = useRecord(async () => (await lifeMaterialSaleOrderAfterGetInfo(requestId)).data)
  const { record, load } = loading

  watch(record, (request) => {
    if (!request) return
    // Beside the state, what the row shows in it and the seller has set since the list was read.
    const { id, saleAfterStatus, checkRefundAmount, returnLimitTime, experssType } = request
    tellRow({ listType: 'shopping', id, saleAfterStatus, checkRefundAmount, returnLimitTime, experssType })
    if (store.isDriverApp) QVSUpdateTitle({ title: titleOf(request) })
  })

  let isInDoubt = false

  /** What a step has brought about shows at once: were the next load lost, the page would offer the step again. */
  async function step(sent: Promise<{ code: number; msg?: string }>, outcome: Partial<SaleOrderAfter>) {
    isInDoubt = true
    const { code, msg } = await sent
    isInDoubt = false
    if (code === 200) record.value = { ...record.value!, ...outcome }
    else if (msg) alert(msg)
    void load()
  }

  const withdrawal = useConfirmedStep(() =>
    step(lifeMaterialSaleOrderAfterCancelAfter(record.value!), { saleAfterStatus: AFTER.withdrawn, updateTime: '' }),
  )

  const expressageInfo = reactive({ expressName: '', expressNo: '' })
  const shipment = useConfirmedStep(() => {
    const { id, afterExpress } = record.value!
    return step(lifeMaterialSaleOrderAfterSubmitExpress({ id, ...expressageInfo }), {
      saleAfterStatus: AFTER.sentBack,
      afterExpress: { ...afterExpress!, ...expressageInfo },
    })
  })

  // Who gives up after a failure sees the true state: the answer may have been lost, or the seller was quicker.
  watch(
    () => withdrawal.isOpen.value || shipment.isOpen.value,
    (isAsking) => {
      if (isAsking || !isInDoubt) return
      isInDoubt = false
      void load()
    },
  )

  function handleConfirmExpressage() {
    if (!expressageInfo.expressName) return alert(t('mall.afterSale.logisticsCompanyTip'))
    if (!expressageInfo.expressNo) return alert(t('mall.afterSale.logisticsNoTip'))
    void shipment.confirm()
  }

  onLoad(load)

  return {
    orderInfo: record,
    loading,
    withdrawal,
    shipment: { ...shipment, confirm: handleConfirmExpressage },
    expressageInfo,
  }
}
