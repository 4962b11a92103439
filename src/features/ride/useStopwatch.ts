import { onScopeDispose, readonly, ref, watch } from 'vue'

const SECOND = 1000

/** The whole seconds since a moment, read from the clock at each tick. It runs on while its page is hidden. */
export function useStopwatch(since: () => number | undefined) {
  const seconds = ref(0)
  let timer: ReturnType<typeof setTimeout>

  function read() {
    clearTimeout(timer)
    const start = since()
    if (start === undefined) return void (seconds.value = 0)
    const passed = Math.max(0, Date.now() - start)
    seconds.value = Math.floor(passed / SECOND)
    timer = setTimeout(read, SECOND - (passed % SECOND))
  }

  watch(since, read, { immediate: true, flush: 'sync' })
  onScopeDispose(() => clearTimeout(timer))
  return { seconds: readonly(seconds), read }
}
