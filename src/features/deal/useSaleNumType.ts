import { ref } from 'vue'
import type { Value } from '@/common/api/call'
import { configKey } from '@/common/api/pay'
import { useOwed } from '@/common/use/useOwed'

/** The operator's way to show the number of sold pieces. Until it is known, cards show the short form. */
export function useSaleNumType() {
  const saleNumType = ref<Value>('')
  useOwed([async () => void (saleNumType.value = (await configKey({ id: 'life.sold.show.config' })).msg ?? '')])
  return saleNumType
}
