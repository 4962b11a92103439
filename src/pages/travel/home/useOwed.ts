import { type Ref, ref, watch } from 'vue'
import { throwFault } from '@/common/util/fault'
import { usePage } from '@/shell/page'

/** Runs each task once, when the page shows. What fails, for example without a network, is tried again when the page shows again. */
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

  watch(
    () => page.visible.value && mayStart.value,
    (isTime) => void (isTime && [...owed].forEach((task) => void run(task))),
    { immediate: true },
  )
}
