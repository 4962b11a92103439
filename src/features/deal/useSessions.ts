import { computed, ref, shallowRef, watch } from 'vue'
import { type FlashSession, getSessionList } from '@/common/api/deals'
import { inTime } from '@/common/loading/inTime'
import { useExtra } from '@/common/loading/useExtra'
import { rethrowBug } from '@/common/rethrowBug'
import { useCountdown } from '@/common/time/useCountdown'
import { onPullDownRefresh } from '@/shell/lifecycle'
import { isUnderway, renewalOf } from './sessions'

/**
 * The sessions of the flash sales, loaded anew when one begins or ends. First the session under way is chosen, or else
 * the first one.
 */
export function useSessions() {
  const list = shallowRef<FlashSession[]>([])
  const chosenId = ref<FlashSession['id']>()
  const renewsAt = ref(0)
  const renewal = useCountdown(() => renewsAt.value, renew)

  const chosen = computed(
    () => list.value.find(({ id }) => id === chosenId.value) ?? list.value.find(isUnderway) ?? list.value[0],
  )

  async function load() {
    const askedAt = Date.now()
    try {
      list.value = (await inTime(getSessionList, { isQuiet: true })).data ?? []
      chosenId.value = chosen.value?.id
    } finally {
      renewsAt.value = renewalOf(list.value, askedAt)
    }
  }

  function renew() {
    load().catch(rethrowBug)
  }

  watch(renewsAt, renewal.start)
  useExtra(load)
  onPullDownRefresh(renew)

  return { list, chosen, choose: ({ id }: FlashSession) => void (chosenId.value = id) }
}
