import { restartApp } from '@/platform/app'
import { getStorage, readAnew } from '@/platform/storage'
import type { UserInfo } from './api/passenger'

/**
 * The stored sign-in token; empty for a guest. If it changes while a call runs, the answer belongs to somebody else.
 */
export const storedToken = () => getStorage('token') ?? ''

/** The last known record of the signed-in passenger. It is there at once, before the store has loaded it anew. */
export const storedUser = () => getStorage<UserInfo | ''>('userInfo') || undefined

export const isSignedIn = ({ id }: Pick<UserInfo, 'id'>) => String(storedUser()?.id) === String(id)

/** A storage key with the passenger's id, for a record that must outlast other passengers on this phone. */
export const ownKey = <Name extends string>(name: Name) => `${name}_${storedUser()?.id ?? ''}` as const

/**
 * Starts this tab anew when another tab has signed somebody else in or out, since all tabs of a browser share one
 * passenger. The same passenger may get a new token.
 */
export function followPassenger(): void {
  const [token, user] = [storedToken(), storedUser()]
  for (const key of ['token', 'userInfo'] as const) readAnew(key)
  if (user?.id !== storedUser()?.id || !token !== !storedToken()) restartApp()
}
