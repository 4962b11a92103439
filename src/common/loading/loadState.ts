import { type Ref, computed, ref } from 'vue'
import { refusalOf } from '@/common/answers'

/**
 * here: there is something to show, also during a further load and after that has failed. waiting: there is no answer
 * yet. failed: the load failed, and there is nothing to show. empty: the back end has nothing.
 */
export type LoadState = 'here' | 'waiting' | 'failed' | 'empty'

/** The state of a page's record or list. `useRecord` and `usePagedList` provide it, `QvLoad` draws it. */
export type Load = {
  state: Readonly<Ref<LoadState>>
  /** The back end's own words for the last failure; empty if it didn't answer. */
  refusal: Readonly<Ref<string>>
  retry: () => unknown
}

/**
 * The state of a load for which `useRecord` doesn't fit. Call `begin` before it, then `end` after an answer or
 * `endFailed` after a failure. `isHere` says whether there is something to show.
 */
export function useLoadState(isHere: () => boolean) {
  const lack = ref<Exclude<LoadState, 'here'>>('waiting')
  const refusal = ref('')
  return {
    state: computed<LoadState>(() => (isHere() ? 'here' : lack.value)),
    /** The last load failed, though something older may still be in sight. */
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
