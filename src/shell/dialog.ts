import { shallowRef } from 'vue'

export type DialogOptions = {
  title?: string
  content: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
  /** The yellow main button is the one that changes nothing. */
  isCancelMain?: boolean
}
export type DialogAnswer = { confirm: boolean; cancel: boolean }
type Question<Options, Answer> = { options: Options; answer: (answer: Answer) => void }

export const dialog = shallowRef<Question<DialogOptions, DialogAnswer> | null>(null)
let last: Promise<unknown> = Promise.resolve()
let withdrawals = 0

const UNANSWERED: DialogAnswer = { confirm: false, cancel: false }

/** Takes away the open question and those that wait behind it. They count as neither confirmed nor cancelled. */
export function withdrawDialogs(): void {
  withdrawals++
  dialog.value?.answer(UNANSWERED)
}

/** A question over the whole app; a second one waits for the first. */
export function showDialog(options: DialogOptions): Promise<DialogAnswer> {
  const before = withdrawals
  const asked = last.then(
    () =>
      new Promise<DialogAnswer>((resolve) => {
        if (withdrawals !== before) return resolve(UNANSWERED)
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
