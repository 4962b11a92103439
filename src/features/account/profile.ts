import { type UserChange, type UserInfo, editUser } from '@/common/api/customer'
import { storedToken } from '@/common/token'
import { getStorage, setStorage } from '@/platform/storage'
import { useStore } from '@/store'

export const storedProfile = () => getStorage<UserInfo>('userInfo')

export function keepProfile(user: UserInfo) {
  setStorage('userInfo', user)
  useStore().updateUser(user)
}

/** What the back end has taken is true for the whole app at once, also when the profile isn't loaded again. */
export async function saveProfile(change: UserChange): Promise<void> {
  const token = storedToken()
  await editUser(change)
  const before = storedProfile()
  const fields = 'code' in change ? { phone: change.phone, phoneAreaCode: change.phoneAreaCode } : change
  if (before && token === storedToken()) keepProfile({ ...before, ...fields })
}
