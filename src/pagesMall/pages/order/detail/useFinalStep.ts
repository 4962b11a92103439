import { useSending } from '@/common/use/useSending'

/**
 * A step that an order takes once. The page may still offer it afterwards, while its reload is late or lost:
 * a further tap then sends nothing, and only `onDone` runs again.
 */
export function useFinalStep<Input extends unknown[]>(step: (...input: Input) => Promise<unknown>, onDone: () => void) {
  let isDone = false
  return useSending(async (...input: Input) => {
    if (!isDone) await step(...input)
    isDone = true
    onDone()
  })
}
