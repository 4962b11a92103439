import { getStorage } from '@/platform/storage'

/** The sign-in as it is stored; empty for a guest. An answer that comes after it has changed belongs to somebody else. */
export const storedToken = () => getStorage('token') ?? ''
