import { computed } from 'vue'
import { getConfigByKey, merchantDetails } from '@/common/api/bus'
import type { Id } from '@/common/api/call'
import { useAnswer } from '@/common/use/useAnswer'
import { answerOf } from '@/common/util/answerOf'

/** The fees of a cancellation and the merchant's licence. The page shows without them until they have come. */
export function useTerms(merchantId: () => Id | null | undefined) {
  const serviceRule = useAnswer(() => answerOf(getConfigByKey({ searchKey: 'serviceRule' })))
  const merchant = useAnswer(() => answerOf(merchantDetails({ id: merchantId()! })))

  function load() {
    void serviceRule.load()
    if (merchantId() != null) void merchant.load()
  }

  const rules = computed(() => (Array.isArray(serviceRule.data.value) ? serviceRule.data.value : []))
  return { rules, merchant: merchant.data, load }
}
