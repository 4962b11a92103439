import { computed, shallowRef } from 'vue'
import type { QueryValue } from '@/shell/address'
import { usePage } from '@/shell/lifecycle'
import { useKeptAside } from './useKeptAside'
import { useKeptInAddress } from './useKeptInAddress'

/**
 * A form with typed names, numbers or addresses. They come back after a reload, since people copy them from other apps,
 * and a phone that is short of memory then loads the page anew. `start` gives what the form shows until the passenger
 * changes it, and `choices` what `useKeptInAddress` asks for.
 *
 *     const { form, change } = useKeptForm(() => formOf(address.value))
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
