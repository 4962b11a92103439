import { ownKey, storedUser } from '@/common/token'
import { getStorage, readAnew, removeStorage, setStorage } from '@/platform/storage'

/**
 * The passenger's draft of a form, one for each `subject`, such as the order that it is about. `store/belongings.ts`
 * lists the names. A draft is kept in the storage until the form is sent, because Android may end the app while its
 * camera is open, and then also forgets the page's address.
 */
export function useDraft<Form extends object>(name: 'feedbackDraft' | 'afterSaleDraft', subject: string) {
  const [key, isGuest] = [ownKey(name), !storedUser()]

  function drafts() {
    // Another tab of the browser may have kept or dropped one.
    readAnew(key)
    return getStorage<Partial<Record<string, Form>>>(key) ?? {}
  }

  function drop() {
    const others = drafts()
    delete others[subject]
    if (Object.keys(others).length > 0) setStorage(key, others)
    else removeStorage(key)
  }

  return {
    get left() {
      return drafts()[subject]
    },
    keep: (form: Form) => void (isGuest || setStorage(key, { ...drafts(), [subject]: form })),
    drop,
  }
}
