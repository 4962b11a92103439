import { type Ref, computed, ref } from 'vue'
import { refusalOf } from '@/common/answers'

/**
 * here: there is something to show, also while it loads anew and after that has failed;
 * waiting: nothing yet, and no answer; failed: nothing, and the load failed; empty: the back end has nothing.
 */
export type LoadState = 'here' | 'waiting' | 'failed' | 'empty'

/** How a page's record or list comes. `useRecord` and `usePagedList` tell it, `QvLoad` draws it. */
export type Load = {
  state: Readonly<Ref<LoadState>>
  /** The back end's own words for why the last load failed; none where it didn't answer. */
  refusal: Readonly<Ref<string>>
  retry: () => unknown
}

/**
 * For loads with manners of their own, which `useRecord` doesn't have. Each begins, and ends with an answer or a failure.
 * What an answer didn't bring isn't there.
 */
export function useLoadState(isHere: () => boolean) {
  const lack = ref<Exclude<LoadState, 'here'>>('waiting')
  const refusal = ref('')
  return {
    state: computed<LoadState>(() => (isHere() ? 'here' : lack.value)),
    /** The last load failed, also where something older is still in sight. */
    hasFailed: computed(() => lack.value === 'failed'),
    refusal,
    begin: () => void (lack.value = 'waiting'),
    end: () => void (lack.value = 'empty'),
    endFailed(failure: unknown) {
      lack.value = 'failed'
      refusal.value = refusalOf(failure)
    },
  }
}
