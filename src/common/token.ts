import { restartApp } from '@/platform/app'
import { getStorage, readAnew } from '@/platform/storage'
import type { UserInfo } from './api/customer'

/** The sign-in as it is stored; empty for a guest. An answer that comes after it has changed belongs to somebody else. */
export const storedToken = () => getStorage('token') ?? ''

/** The signed-in passenger as last heard of; known at once, also before the store has asked. */
export const storedUser = () => getStorage<UserInfo | ''>('userInfo') || undefined

/** The key of a record that waits for its passenger while others use the phone. */
export const ownKey = (name: string) => `${name}_${storedUser()?.id ?? ''}`

/**
 * All tabs of a browser share one passenger: when another tab has changed who that is, this one starts anew. The same
 * passenger may get a new token.
 */
export function followPassenger(): void {
  const [token, user] = [storedToken(), storedUser()]
  for (const key of ['token', 'userInfo']) readAnew(key)
  if (user?.id !== storedUser()?.id || !token !== !storedToken()) restartApp()
}
