import { computed } from 'vue'
import { answerOf } from '@/common/answerOf'
import { getConfigByKey, merchantDetails } from '@/common/api/bus'
import type { Id } from '@/common/api/call'
import { useExtra } from '@/common/loading/useExtra'

async function cancelFees() {
  const { data } = await answerOf(getConfigByKey({ searchKey: 'serviceRule' }))
  return Array.isArray(data) ? data : []
}

/** The fees of a cancellation and the merchant's licence. Both are undefined until they have come. */
export function useTerms(merchantId: () => Id | null | undefined) {
  const { record: rules } = useExtra(cancelFees)
  const { record: merchant } = useExtra(
    async () => (await answerOf(merchantDetails({ id: merchantId()! }))).data,
    computed(() => merchantId() != null),
  )
  return { rules, merchant }
}
