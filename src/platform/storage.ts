import { browserStorage, isInstalled } from './host'

/** All stored values are read into memory at the start, so that reads need no waiting on phones either. */
const memory = new Map<string, string>()
const PREFIX = 'quvano:'

/** Keys with this beginning belong to the phone's side. The app doesn't see them and can't clear them. */
export const PHONE_KEY = 'phone.'

/**
 * The keys that the app may store. `store/belongings.ts` adds them, each with the time for which it stays, so that a key
 * that it doesn't name is a type error.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface StoredKeys {}
export type StoredKey = StoredKeys[keyof StoredKeys] | `${typeof PHONE_KEY}${string}`

/** Keys whose newest value didn't fit into the browser's storage. Only this tab knows it. */
const unsaved = new Set<StoredKey>()

// Gives the plugin's module, not the plugin: a promise can't resolve with the plugin, since it answers to every name,
// "then" included.
const plugin = () => import('@capacitor/preferences')

export async function loadStorage(): Promise<void> {
  memory.clear()
  if (!isInstalled) {
    for (const [key, text] of Object.entries({ ...browserStorage }))
      if (key.startsWith(PREFIX)) memory.set(key.slice(PREFIX.length), text)
    return
  }
  const { Preferences } = await plugin()
  const { keys } = await Preferences.keys()
  const values = await Promise.all(keys.map((key) => Preferences.get({ key })))
  keys.forEach((key, place) => memory.set(key, values[place]!.value ?? ''))
}

/** Reads a key from the browser's storage again, since another tab may have changed its value. */
export function readAnew(key: StoredKey): void {
  if (isInstalled || !browserStorage || unsaved.has(key)) return
  const text = browserStorage.getItem(PREFIX + key)
  if (text === null) memory.delete(key)
  else memory.set(key, text)
}

/** A copy of what is stored; changing it changes nothing in the storage. */
export function getStorage<T = string>(key: StoredKey): T | undefined {
  const text = memory.get(key)
  if (text === undefined) return undefined
  try {
    return JSON.parse(text) as T
  } catch {
    return undefined
  }
}

export function setStorage(key: StoredKey, value: unknown): void {
  const text = JSON.stringify(value ?? null)
  memory.set(key, text)
  if (isInstalled) void plugin().then(({ Preferences }) => Preferences.set({ key, value: text }))
  else writeToBrowser(key, text)
}

function writeToBrowser(key: StoredKey, text: string) {
  unsaved.delete(key)
  try {
    browserStorage?.setItem(PREFIX + key, text)
  } catch {
    unsaved.add(key)
    // The storage is full. The value lives until the app closes, and the older one must not come back then.
    browserStorage?.removeItem(PREFIX + key)
  }
}

export function removeStorage(key: StoredKey): void {
  memory.delete(key)
  unsaved.delete(key)
  if (isInstalled) void plugin().then(({ Preferences }) => Preferences.remove({ key }))
  else browserStorage?.removeItem(PREFIX + key)
}

export const storageKeys = () => ([...memory.keys()] as StoredKey[]).filter((key) => !key.startsWith(PHONE_KEY))

export function clearStorage(kept: string[] = []): void {
  for (const key of storageKeys()) if (!kept.includes(key)) removeStorage(key)
}
