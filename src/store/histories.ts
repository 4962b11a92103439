import { storedUser } from '@/common/token'
import { getStorage, readAnew, removeStorage, setStorage, type StoredKey } from '@/platform/storage'

export const HISTORY_NAMES = ['vicariousHistory', 'flightHistory', 'addressSearchHistory', 'purchaseHistory'] as const
export type HistoryName = (typeof HISTORY_NAMES)[number]

type HistoryChange = {
  history: unknown
  objType: HistoryName
  /** 0 puts the entry first, any other number removes it. */
  operType: number
  maxSize?: number
}

const DEFAULT_SIZE = 10

/** Each passenger has histories of their own, told apart by the phone number. */
export const historyKey = (name: HistoryName, phone?: string) => (phone ? (`${name}_${phone}` as const) : name)

const keyOf = (name: HistoryName) => historyKey(name, storedUser()?.phone)

/** Reads a list from the storage each time, since another browser tab may have changed it. */
function read(key: StoredKey): unknown[] {
  readAnew(key)
  try {
    const list: unknown = JSON.parse(getStorage(key) ?? '[]')
    return Array.isArray(list) ? list : []
  } catch {
    return []
  }
}

/** The passenger's earlier searches and choices, newest first. */
export function useHistories() {
  const getHistory = <Entry>(name: HistoryName) => read(keyOf(name)) as Entry[]

  function updateHistory({ history, objType, operType, maxSize }: HistoryChange) {
    if (!history) return
    const text = JSON.stringify(history)
    const others = getHistory(objType).filter((entry) => JSON.stringify(entry) !== text)
    const list = (operType === 0 ? [history, ...others] : others).slice(0, maxSize || DEFAULT_SIZE)
    setStorage(keyOf(objType), JSON.stringify(list))
  }

  const clearHistory = ({ objType }: { objType: HistoryName }) => removeStorage(keyOf(objType))

  return { getHistory, updateHistory, clearHistory }
}
