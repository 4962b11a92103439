import { computed, ref, shallowRef, watch } from 'vue'
import { getGoodsStock } from '@/common/api/deals'
import { inTime } from '@/common/loading/inTime'
import { useLoadState } from '@/common/loading/loadState'
import { useNewest } from '@/common/loading/useNewest'
import { rethrowBug } from '@/common/rethrowBug'
import { useCountdown } from '@/common/time/useCountdown'
import { useStore } from '@/store'
import { type DayFacts, type DayRules, closesOnHolidays, dateStockOf, nextChangeOf } from './days'

/**
 * The days of a package at a store. They are loaded when either of the two changes, and when a day or a time slot
 * closes. Until the answer comes there are none, so that no days of another package or store show.
 *
 *     const { days, reload } = useDateStock(() => storeId.value ? { goodsId, storeId: storeId.value, extent } : undefined)
 */
export function useDateStock(rulesOf: () => DayRules | undefined) {
  const store = useStore()
  const newest = useNewest()
  const rules = computed(rulesOf)
  const subject = computed(() => rules.value && `${rules.value.goodsId} ${rules.value.storeId}`)
  const answer = shallowRef<DayFacts & { subject?: string }>()
  const isLoading = ref(false)
  /** The moment at which the days change by themselves. */
  const changesAt = ref(0)
  const change = useCountdown(() => changesAt.value, reload)

  const days = computed(() => {
    const isKnown = answer.value?.subject === subject.value && changesAt.value > 0
    return rules.value && answer.value && isKnown ? dateStockOf(rules.value, answer.value) : []
  })

  const { state, refusal, hasFailed, begin, end, endFailed } = useLoadState(() => days.value.length > 0)

  async function ask({ goodsId, storeId, extent }: DayRules): Promise<DayFacts> {
    const askHolidays = () => (closesOnHolidays(extent) ? store.getHoliday() : [])
    const questions = () => Promise.all([getGoodsStock({ hasStock: 1, goodsId, storeId }), askHolidays()])
    const [{ data }, holidays] = await inTime(questions)
    return { stock: data ?? [], holidays }
  }

  async function reload(): Promise<void> {
    newest.drop()
    change.stop()
    isLoading.value = Boolean(rules.value?.storeId)
    begin()
    if (!rules.value) return
    // There are no days without a store.
    if (!rules.value.storeId) return end()
    // A day or a time slot closes at its time, even if the new stock doesn't come.
    changesAt.value = nextChangeOf(rules.value)
    change.start()
    try {
      answer.value = { subject: subject.value, ...(await newest(ask(rules.value))) }
      end()
    } catch (failure) {
      endFailed(failure)
      rethrowBug(failure)
    } finally {
      isLoading.value = false
    }
  }

  watch(subject, reload, { immediate: true })
  return { days, isLoading, hasFailed, state, refusal, reload, retry: reload }
}
