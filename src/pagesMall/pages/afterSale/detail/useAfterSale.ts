import { reactive, watch } from 'vue'
import {
  type SaleOrderAfter,
  lifeMaterialSaleOrderAfterCancelAfter,
  lifeMaterialSaleOrderAfterGetInfo,
  lifeMaterialSaleOrderAfterSubmitExpress,
} from '@/common/api/mall'
import { useDraft } from '@/common/keeping/useDraft'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import { andReload } from '@/common/sending/reload'
import { useConfirmedStep } from '@/common/sending/useConfirmedStep'
import { alert } from '@/common/showing/toast'
import { QVSUpdateTitle } from '@/features/bridge/driverApp'
import { AFTER } from '@/features/mall/afterStatus'
import { tellRow } from '@/features/order/rowChanges'
import { t } from '@/locale'
import { usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'
import { isToReturn, titleOf } from './display'

/** An after-sale request, with its withdrawal and its return shipment. */
export function useAfterSale() {
  const store = useStore()
  const { orderId: requestId = '' } = usePage().query
  const loading = useRecord(async () => (await lifeMaterialSaleOrderAfterGetInfo(requestId)).data)
  const { record, load } = loading

  watch(record, (request) => {
    if (!request) return
    // The fields that the row in the list shows, and that the seller may have changed since.
    const { id, saleAfterStatus, checkRefundAmount, returnLimitTime, experssType } = request
    tellRow({ listType: 'shopping', id, saleAfterStatus, checkRefundAmount, returnLimitTime, experssType })
    if (store.isDriverApp) QVSUpdateTitle({ title: titleOf(request) })
  })

  /**
   * Takes a step and shows its result at once. Otherwise the page would offer the step again if the next load fails.
   */
  async function step(sent: Promise<{ code: number; msg?: string }>, outcome: Partial<SaleOrderAfter>) {
    const showOutcome = ({ code, msg }: { code: number; msg?: string }) => {
      if (code === 200) record.value = { ...record.value!, ...outcome }
      else if (msg) alert(msg)
    }
    await andReload(sent.then(showOutcome), load)
  }

  const withdrawal = useConfirmedStep(() =>
    step(lifeMaterialSaleOrderAfterCancelAfter(record.value!), { saleAfterStatus: AFTER.withdrawn, updateTime: '' }),
  )

  const draft = useDraft<{ expressName: string; expressNo: string }>('afterSaleDraft', `return ${requestId}`)
  const expressageInfo = reactive({ expressName: '', expressNo: '', ...draft.left })
  watch(expressageInfo, draft.keep)
  watch(record, (request) => request && !isToReturn(request) && draft.drop())
  const shipment = useConfirmedStep(() => {
    const { id, afterExpress } = record.value!
    return step(lifeMaterialSaleOrderAfterSubmitExpress({ id, ...expressageInfo }), {
      saleAfterStatus: AFTER.sentBack,
      afterExpress: { ...afterExpress!, ...expressageInfo },
    })
  })

  // The answer to a step may have been lost, or the seller may have been quicker.
  watch(
    () => record.value?.saleAfterStatus,
    () => (withdrawal.isOpen.value = shipment.isOpen.value = false),
  )

  function handleConfirmExpressage() {
    if (!expressageInfo.expressName) return alert(t('mall.afterSale.logisticsCompanyTip'))
    if (!expressageInfo.expressNo) return alert(t('mall.afterSale.logisticsNoTip'))
    void shipment.confirm()
  }

  onShowOrChange(load)

  return {
    orderInfo: record,
    loading,
    withdrawal,
    shipment: { ...shipment, confirm: handleConfirmExpressage },
    expressageInfo,
  }
}
