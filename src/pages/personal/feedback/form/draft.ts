import type { Id } from '@/common/api/call'
import { ownKey, storedUser } from '@/common/token'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import type { Form } from './body'

type Draft = { form: Form; followedUp?: Id }

/**
 * The passenger's draft, one for each entry that it follows up. It is kept in the storage until it is sent, because
 * Android may end the app while its camera is open, and then also forgets the page's address.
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
