import { ref, watch } from 'vue'
import { useIndicator } from './useIndicator'
import { useSending } from './useSending'

/**
 * A step behind a dialog that asks first. The dialog closes when the step is done. When the step fails, the dialog
 * stays, unless `isThere` says that there is nothing left to ask about. `title` is the text of the loading indicator.
 *
 *     const deleting = useConfirmedStep((row: Row) => orReload(deleteRow(row.id), rows.load))
 *     deleting.ask(row)
 *     <QvModal v-model:show="deleting.isOpen.value" @success="deleting.confirm()" />
 */
export function useConfirmedStep<Input extends unknown[]>(
  step: (...input: Input) => Promise<unknown>,
  { isThere = () => true, title }: { isThere?: (...input: Input) => boolean; title?: () => string } = {},
) {
  const withIndicator = useIndicator()
  const isOpen = ref(false)
  let asked: Input

  function ask(...input: Input) {
    asked = input
    isOpen.value = true
  }

  const { send: confirm } = useSending(async () => {
    if (!isOpen.value) return
    await withIndicator(() => step(...asked), title?.())
    isOpen.value = false
  })

  watch(
    () => isOpen.value && !isThere(...asked),
    (hasGone) => hasGone && (isOpen.value = false),
  )

  return { isOpen, ask, confirm }
}
