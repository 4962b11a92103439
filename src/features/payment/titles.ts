import { payDiscountTitleList } from '@/common/api/pay'
import { inTime } from '@/common/loading/inTime'

/**
 * Loads the banks' promotional lines, but not for long: passengers can choose a bank without them. Never fails; without
 * an answer there are none.
 */
export const loadTitles = (query: Parameters<typeof payDiscountTitleList>[0]) =>
  inTime(() => payDiscountTitleList(query), { patience: 5000, isQuiet: true }).then(
    ({ data }) => data ?? [],
    () => [],
  )
