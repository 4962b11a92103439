import { getConfigByKey, merchantDetails } from '@/common/api/bus'
import type { Id } from '@/common/api/call'
import { inTime } from '@/common/use/inTime'
import { useAnswer } from '@/common/use/useAnswer'
import { answerOf } from '@/common/util/answerOf'

/** Nobody can ask for a refund before its fee is known, so a silent call soon ends and is repeated. */
async function cancelFees() {
  const { data } = await inTime(() => answerOf(getConfigByKey({ searchKey: 'serviceRule' })))
  return { data: Array.isArray(data) ? data : [] }
}

/** The fees of a cancellation and the merchant's licence. Both are undefined until they have come. */
export function useTerms(merchantId: () => Id | null | undefined) {
  const rules = useAnswer(cancelFees)
  const merchant = useAnswer(() => answerOf(merchantDetails({ id: merchantId()! })))

  function load() {
    void rules.load()
    if (merchantId() != null) void merchant.load()
  }

  return { rules: rules.data, merchant: merchant.data, load }
}
