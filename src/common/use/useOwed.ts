import { type Ref, ref, watch } from 'vue'
import { rethrowBug } from '@/common/util/rethrowBug'
import { usePage } from '@/shell/page'
import { type Load, useLoadState } from './loadState'
import { useChance } from './useChance'

/**
 * Runs tasks that leave no record, each once, when the page shows. A task that fails, for example without a network, is
 * tried again when the page shows again or the network returns. The result is the state of all tasks together.
 *
 * Take `useRecord` for data that the page can't do without, and `useAnswer` for data that it can.
 */
export function useOwed(tasks: (() => Promise<unknown>)[], mayStart: Ref<boolean> = ref(true)): Load {
  const page = usePage()
  const owed = new Set(tasks)
  const left = ref(tasks.length)
  const { state, refusal, begin, endFailed } = useLoadState(() => left.value === 0)

  async function run(task: () => Promise<unknown>) {
    owed.delete(task)
    try {
      await task()
      left.value--
    } catch (failure) {
      owed.add(task)
      endFailed(failure)
      rethrowBug(failure)
    }
  }

  const isTime = () => page.visible.value && mayStart.value
  function runOwed() {
    if (!isTime() || owed.size === 0) return
    begin()
    ;[...owed].forEach((task) => void run(task))
  }

  watch(mayStart, runOwed, { immediate: true })
  useChance(runOwed)
  return { state, refusal, retry: runOwed }
}
