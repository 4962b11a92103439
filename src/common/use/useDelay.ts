import { onScopeDispose } from 'vue'

/**
 * A step that follows later, for example the way back after a toast. It never comes when the page has gone by then.
 *
 *     const delay = useDelay()
 *     alert(t('saved'))
 *     await delay(1500)
 *     await goBack()
 */
export function useDelay() {
  const timers = new Set<ReturnType<typeof setTimeout>>()
  let isGone = false

  onScopeDispose(() => {
    isGone = true
    timers.forEach(clearTimeout)
  })

  return (milliseconds: number) =>
    new Promise<void>((resolve) => {
      // A slow answer may ask for its delay only now.
      if (isGone) return
      const timer = setTimeout(() => {
        timers.delete(timer)
        resolve()
      }, milliseconds)
      timers.add(timer)
    })
}
