import { type Ref, onScopeDispose, ref, watch } from 'vue'
import { throwFault } from '@/common/util/fault'
import { onNetworkChange } from '@/platform/network'
import { usePage } from '@/shell/page'

/** Runs each task once, when the page shows. What fails, for example without a network, is tried again when the page shows again or the network returns. */
export function useOwed(tasks: (() => Promise<unknown>)[], mayStart: Ref<boolean> = ref(true)) {
  const page = usePage()
  const owed = new Set(tasks)

  async function run(task: () => Promise<unknown>) {
    owed.delete(task)
    try {
      await task()
    } catch (failure) {
      owed.add(task)
      throwFault(failure)
    }
  }

  const isTime = () => page.visible.value && mayStart.value
  function runOwed() {
    if (isTime()) [...owed].forEach((task) => void run(task))
  }

  watch(isTime, runOwed, { immediate: true })
  onScopeDispose(onNetworkChange(({ isConnected }) => isConnected && runOwed()))
}
