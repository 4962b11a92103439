import { watch } from 'vue'
import type { QueryValue } from '@/shell/address'
import { usePage } from '@/shell/lifecycle'
import { pageUrl, readdress } from '@/shell/navigation'

/**
 * A reload must not bring back a place, a time or a flight that the passenger has changed. `query` gives every record
 * that the page reads: with the first change nothing is left of those that a link may have brought.
 */
export function useKeptInAddress(query: () => Record<string, QueryValue>) {
  const page = usePage()
  watch(
    () => pageUrl(page.path, { ...page.query, ...query() }),
    (address) => {
      page.isFromOutside = false
      readdress(page, address)
    },
  )
}
