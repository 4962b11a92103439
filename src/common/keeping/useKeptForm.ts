import { computed, shallowRef } from 'vue'
import type { QueryValue } from '@/shell/address'
import { usePage } from '@/shell/lifecycle'
import { useKeptAside } from './useKeptAside'
import { useKeptInAddress } from './useKeptInAddress'

/**
 * A form with several typed fields. They come back after a reload, which a phone that is short of memory does by itself
 * while the passenger looks up a number in another app. `start` gives the form before the passenger changes it, and
 * `choices` what else the address is to keep.
 *
 *     const { form, change } = useKeptForm(() => formOf(saved.value))
 *     change({ phone })
 *
 * A page that a link has opened keeps nothing, since it would then count as the app's own (`Page.isFromOutside`).
 */
export function useKeptForm<Form extends object>(
  start: () => Form,
  choices: () => Record<string, QueryValue> = () => ({}),
) {
  const changed = shallowRef<Partial<Form>>()

  if (!usePage().isFromOutside) {
    const aside = useKeptAside(() => changed.value)
    changed.value = aside.left
    useKeptInAddress(() => ({ ...choices(), ...aside.query() }))
  }

  return {
    form: computed<Form>(() => ({ ...start(), ...changed.value })),
    change: (fields: Partial<Form>) => void (changed.value = { ...changed.value, ...fields }),
  }
}
