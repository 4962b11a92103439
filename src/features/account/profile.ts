import { type UserChange, type UserInfo, editUser } from '@/common/api/customer'
import { storedToken, storedUser } from '@/common/token'
import { t } from '@/locale'
import { getStorage, setStorage } from '@/platform/storage'
import { useStore } from '@/store'
import { HISTORY_NAMES, historyKey } from '@/store/histories'

/** Histories are kept by phone number: they follow the passenger, since the old number may go to somebody else. */
function moveHistories(from: string, to: string) {
  for (const name of HISTORY_NAMES) {
    const stored = getStorage(historyKey(name, from)) ?? '[]'
    useStore().clearHistory({ objType: name })
    setStorage(historyKey(name, to), stored)
  }
}

/** Who has chosen no nickname is a tourist. */
export const nicknameOf = (user?: Partial<UserInfo>) => user?.name || `${t('mine.mine.tourist')}98373`

export function keepProfile(user: UserInfo) {
  const before = storedUser()
  if (before?.phone && user.phone && before.id === user.id && before.phone !== user.phone)
    moveHistories(before.phone, user.phone)
  setStorage('userInfo', user)
  useStore().updateUser(user)
}

/** What the back end has taken is true for the whole app at once, also when the profile isn't loaded again. */
export async function saveProfile(change: UserChange): Promise<void> {
  const token = storedToken()
  await editUser(change)
  const before = storedUser()
  const fields = 'code' in change ? { phone: change.phone, phoneAreaCode: change.phoneAreaCode } : change
  if (before && token === storedToken()) keepProfile({ ...before, ...fields })
}
