import { shallowRef } from 'vue'

export type DialogOptions = {
  title?: string
  content: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
}
export type DialogAnswer = { confirm: boolean; cancel: boolean }
type Question<Options, Answer> = { options: Options; answer: (answer: Answer) => void }

export const dialog = shallowRef<Question<DialogOptions, DialogAnswer> | null>(null)
let last: Promise<unknown> = Promise.resolve()

/** A question over the whole app; a second one waits for the first. */
export function showDialog(options: DialogOptions): Promise<DialogAnswer> {
  const asked = last.then(
    () =>
      new Promise<DialogAnswer>((resolve) => {
        dialog.value = {
          options,
          answer(answer) {
            dialog.value = null
            resolve(answer)
          },
        }
      }),
  )
  last = asked
  return asked
}
