import { shallowRef } from 'vue'
import { keepAsking } from '@/common/util/keepAsking'
import { usePage } from '@/shell/lifecycle'

/**
 * What a page needs once and can show itself without. It is asked for until it has come or the page has gone.
 *
 *     const stations = useAnswer(sysExpressTrains)
 *     onLoad(stations.load)
 *
 * `useRecord` is for what a page can't do without; `useOwed` for tasks that leave no record of their own.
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
