import { shallowRef } from 'vue'
import { keepAsking } from '@/common/util/keepAsking'
import { usePage } from '@/shell/lifecycle'

/**
 * Loads data that a page needs once and can do without. The call is repeated until the data have come or the page has
 * gone.
 *
 *     const stations = useAnswer(sysExpressTrains)
 *     onLoad(stations.load)
 *
 * Take `useRecord` for data that the page can't do without, and `useOwed` for tasks that leave no record.
 */
export function useAnswer<Data>(call: () => Promise<{ data: Data | null }>) {
  const page = usePage()
  const data = shallowRef<Data>()
  let isAsked = false

  async function load() {
    if (isAsked) return
    isAsked = true
    data.value = (await keepAsking(call, () => !page.isClosed))?.data ?? undefined
  }

  return { data, load }
}
