import { shallowRef } from 'vue'

/** `icons`: a picture for each item. */
export type ActionSheetOptions = { title?: string; items: string[]; icons?: string[]; cancelText?: string }

export const actionSheet = shallowRef<{ options: ActionSheetOptions; answer: (index: number) => void } | null>(null)

/** The index of the chosen item, or -1. */
export function showActionSheet(options: ActionSheetOptions): Promise<number> {
  actionSheet.value?.answer(-1)
  return new Promise((resolve) => {
    actionSheet.value = {
      options,
      answer(index) {
        actionSheet.value = null
        resolve(index)
      },
    }
  })
}
