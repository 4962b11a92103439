import { type UserChange, type UserInfo, editUser, getInfo } from '@/common/api/customer'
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

/** The profile as the back end has it. An answer for an earlier passenger is nobody's. */
export async function loadProfile(): Promise<UserInfo | undefined> {
  const token = storedToken()
  const { data } = await getInfo()
  if (!data || token !== storedToken()) return
  keepProfile(data)
  return data
}

const fieldsOf = (change: UserChange): Partial<UserInfo> =>
  'code' in change ? { phone: change.phone, phoneAreaCode: change.phoneAreaCode } : change

/** Whether a profile has what the change was to bring. */
export const hasChange = (user: UserInfo | undefined, change: UserChange) =>
  Object.entries(fieldsOf(change)).every(([name, value]) => String(user?.[name as keyof UserInfo]) === String(value))

/** What the back end has taken is true for the whole app at once, also when the profile isn't loaded again. */
export async function saveProfile(change: UserChange): Promise<void> {
  const token = storedToken()
  await editUser(change)
  const before = storedUser()
  if (before && token === storedToken()) keepProfile({ ...before, ...fieldsOf(change) })
}
