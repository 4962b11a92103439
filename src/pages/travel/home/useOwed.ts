import { type Ref, ref, watch } from 'vue'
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
      // What a back end refuses is no Error, and the request layer has shown it.
      if (failure instanceof Error) throw failure
    }
  }

  watch(
    () => page.visible.value && mayStart.value,
    (isTime) => void (isTime && [...owed].forEach((task) => void run(task))),
    { immediate: true },
  )
}
