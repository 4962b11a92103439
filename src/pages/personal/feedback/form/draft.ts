import type { Id } from '@/common/api/call'
import { ownKey, storedUser } from '@/common/token'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import type { Form } from './body'

type Draft = { form: Form; followedUp?: Id }

/**
 * What the passenger has written and not sent yet. Android may end the app while its camera is open, and then forgets the
 * page's address too, so the draft waits in the storage: one for each passenger, for the entry that it follows up.
 */
export function useDraft(followedUp?: Id) {
  const [key, isGuest] = [ownKey('feedbackDraft'), !storedUser()]
  const stored = getStorage<Draft>(key)

  return {
    left: stored && stored.followedUp === followedUp ? stored.form : undefined,
    keep: (form: Form) => void (isGuest || setStorage(key, { form, followedUp } satisfies Draft)),
    drop: () => removeStorage(key),
  }
}
