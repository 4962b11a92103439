import { watch } from 'vue'
import { type QueryValue, splitAddress } from '@/shell/address'
import { usePage } from '@/shell/lifecycle'
import { pageUrl, readdress } from '@/shell/navigation'

/**
 * Keeps the passenger's choices in the page's address, so that a reload shows them and not the earlier place, time or
 * flight. `query` must give every record that the page reads: the first change then removes all that a link may have
 * brought.
 */
export function useKeptInAddress(query: () => Record<string, QueryValue>) {
  const page = usePage()
  watch(
    () => pageUrl(page.path, { ...splitAddress(page.address).query, ...query() }),
    (address) => {
      page.isFromOutside = false
      readdress(page, address)
    },
  )
}
