import { getStorage } from '@/platform/storage'
import type { UserInfo } from './api/customer'

/** The sign-in as it is stored; empty for a guest. An answer that comes after it has changed belongs to somebody else. */
export const storedToken = () => getStorage('token') ?? ''

/** The signed-in passenger as last heard of; known at once, also before the store has asked. */
export const storedUser = () => getStorage<UserInfo | ''>('userInfo') || undefined
