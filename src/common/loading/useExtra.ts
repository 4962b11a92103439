import { type Ref, ref, shallowRef, watch } from 'vue'
import { patienceNow } from '@/common/slowLine'
import { keepTrying } from '@/shell/late'
import { usePage } from '@/shell/lifecycle'
import { inTime } from './inTime'
import { useLoadState } from './loadState'
import { onShowOrChange } from './onShowOrChange'

/**
 * Data that a page can do without, such as banners or a list of stations. They are asked for when the page shows, or
 * once `mayAsk` is true, until they have come: again after pauses, at the next show and when the network returns. Nobody
 * has tapped for them, so failures show no toast. Like `useRecord`, it gives the state for `QvLoad` and `upper.hold`.
 *
 *     const stations = useExtra(async () => (await sysExpressTrains()).data)
 *
 * Take `useRecord` for data that the page can't do without.
 */
export function useExtra<Data>(
  ask: () => Promise<Data | null | undefined>,
  mayAsk: Readonly<Ref<boolean>> = ref(true),
) {
  const { visible } = usePage()
  const record = shallowRef<Data>()
  const { state, refusal, begin, end, endFailed } = useLoadState(() => record.value !== undefined)
  const isMissing = () => state.value === 'waiting' || state.value === 'failed'
  let newest = 0
  let tries = 0

  /** Asks at once, even if an earlier request is still out, since that may never end. The first answer counts. */
  function retry() {
    const mine = ++newest
    const isWanted = () => mine === newest && isMissing() && visible.value && mayAsk.value
    if (!isWanted()) return
    begin()
    void keepTrying(load, { isWanted })

    async function load() {
      try {
        // This call alone may be slow, so each try may take longer than the one before.
        const answer = await inTime(ask, { patience: ++tries * patienceNow(), isQuiet: true })
        if (!isMissing()) return
        record.value = answer ?? undefined
        end()
      } catch (failure) {
        if (mine === newest) endFailed(failure)
        throw failure
      }
    }
  }

  onShowOrChange(retry)
  watch(mayAsk, retry)
  return { record, state, refusal, retry }
}
