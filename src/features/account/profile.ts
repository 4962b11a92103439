import { answerOf } from '@/common/answerOf'
import { type UserChange, type UserInfo, editUser, getInfo } from '@/common/api/passenger'
import { reloadQuietly } from '@/common/reloadQuietly'
import { isUnanswered } from '@/common/request'
import { orDone } from '@/common/sending/orDone'
import { storedToken, storedUser } from '@/common/token'
import { t } from '@/locale'
import { getStorage, setStorage } from '@/platform/storage'
import { onShow } from '@/shell/lifecycle'
import { useStore } from '@/store'
import { HISTORY_NAMES, historyKey } from '@/store/histories'

/** Moves the histories to the new phone number, by which they are stored. The old number may go to somebody else. */
function moveHistories(from: string, to: string) {
  for (const name of HISTORY_NAMES) {
    const stored = getStorage(historyKey(name, from)) ?? '[]'
    useStore().clearHistory({ objType: name })
    setStorage(historyKey(name, to), stored)
  }
}

/** A passenger without a nickname is called a tourist. */
export const nicknameOf = (user?: Partial<UserInfo>) => user?.name || `${t('mine.mine.tourist')}98373`

export function keepProfile(user: UserInfo) {
  const before = storedUser()
  if (before?.phone && user.phone && before.id === user.id && before.phone !== user.phone)
    moveHistories(before.phone, user.phone)
  setStorage('userInfo', user)
  useStore().updateUser(user)
}

/**
 * Grows with each question and each saved change. An answer to an earlier question may be older than the stored
 * profile.
 */
let newest = 0

/** Loads the profile from the back end. If another passenger has signed in meanwhile, the answer is dropped. */
export async function loadProfile(): Promise<UserInfo | undefined> {
  const [mine, token] = [++newest, storedToken()]
  const { data } = await getInfo()
  if (token !== storedToken()) return
  if (mine !== newest) return storedUser()
  if (data) keepProfile(data)
  return data ?? undefined
}

/**
 * Loads the profile at each show of a page that orders. The phone number, which the driver calls, may have been changed on
 * another phone.
 */
export function useFreshProfile() {
  onShow(() => void (storedToken() && reloadQuietly(loadProfile)))
}

const fieldsOf = (change: UserChange): Partial<UserInfo> =>
  'code' in change ? { phone: change.phone, phoneAreaCode: change.phoneAreaCode } : change

const hasChange = (user: UserInfo | undefined, change: UserChange) =>
  Object.entries(fieldsOf(change)).every(([name, value]) => String(user?.[name as keyof UserInfo]) === String(value))

/** For each field, the change that was sent last. */
const newestOf: Record<string, UserChange> = {}

/** Saves a change. It shows everywhere in the app at once, even if the profile can't be loaded again. */
export async function saveProfile(change: UserChange): Promise<void> {
  const [token, before, fields] = [storedToken(), storedUser(), fieldsOf(change)]
  for (const name in fields) newestOf[name] = change
  /**
   * The back end refuses a second try because the first one has used up the SMS code. So the refusal may mean that the
   * change was saved.
   */
  const isSaved = async (failure: unknown) =>
    (isUnanswered(failure) || !hasChange(before, change)) && hasChange(await loadProfile(), change)
  await orDone(() => answerOf(editUser(change)), isSaved)
  newest++
  // A later change of the same field may have been answered before this one, and must not be undone.
  if (Object.keys(fields).some((name) => newestOf[name] !== change)) return reloadQuietly(loadProfile)
  const user = storedUser()
  if (user && token === storedToken()) keepProfile({ ...user, ...fields })
}
