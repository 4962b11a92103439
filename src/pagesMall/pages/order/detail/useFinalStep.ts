import { useSending } from '@/common/use/useSending'

type Ends = { onDone: () => void; onFailed: () => void }

/**
 * A step that an order takes once. The page may still offer it afterwards, while its reload is late or lost:
 * a further tap then sends nothing, and only `onDone` runs again.
 */
export function useFinalStep<Input extends unknown[]>(
  step: (...input: Input) => Promise<{ code: number }>,
  ends: Ends,
) {
  let isDone = false
  return useSending(async (...input: Input) => {
    try {
      isDone ||= (await step(...input)).code === 200
    } catch (failure) {
      ends.onFailed()
      throw failure
    }
    ends.onDone()
  })
}
