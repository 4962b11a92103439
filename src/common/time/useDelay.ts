import { onScopeDispose } from 'vue'

/**
 * A pause before a further step, for example before the way back after a toast. If the page has gone by then, the step
 * never comes.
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
      // The delay may begin after the page has gone, when an answer was slow.
      if (isGone) return
      const timer = setTimeout(() => {
        timers.delete(timer)
        resolve()
      }, milliseconds)
      timers.add(timer)
    })
}
