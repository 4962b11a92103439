import { type ShallowRef, shallowRef } from 'vue'
import { storedUser } from '@/common/token'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'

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
export const historyKey = (name: HistoryName, phone?: string) => (phone ? `${name}_${phone}` : name)

const keyOf = (name: HistoryName) => historyKey(name, storedUser()?.phone)

function readStored(key: string): unknown[] {
  try {
    const list: unknown = JSON.parse(getStorage(key) ?? '[]')
    return Array.isArray(list) ? list : []
  } catch {
    return []
  }
}

/** The passenger's earlier searches and choices, newest first. */
export function useHistories() {
  const lists = Object.fromEntries(HISTORY_NAMES.map((name) => [name, shallowRef<unknown[]>([])])) as Record<
    HistoryName,
    ShallowRef<unknown[]>
  >
  /**
   * The key from which each list in memory was read. It keeps another passenger's list from being shown or continued.
   */
  const owners = new Map<HistoryName, string>()

  function getHistory<Entry>(name: HistoryName): Entry[] {
    const held = lists[name].value
    const key = keyOf(name)
    return (held.length > 0 && owners.get(name) === key ? held : readStored(key)) as Entry[]
  }

  function hold(name: HistoryName, list: unknown[]) {
    owners.set(name, keyOf(name))
    lists[name].value = list
  }

  function updateHistory({ history, objType, operType, maxSize }: HistoryChange) {
    if (!history) return
    const text = JSON.stringify(history)
    const others = getHistory(objType).filter((entry) => JSON.stringify(entry) !== text)
    const list = (operType === 0 ? [history, ...others] : others).slice(0, maxSize || DEFAULT_SIZE)
    hold(objType, list)
    setStorage(keyOf(objType), JSON.stringify(list))
  }

  function clearHistory({ objType }: { objType: HistoryName }) {
    hold(objType, [])
    removeStorage(keyOf(objType))
  }

  return { ...lists, getHistory, updateHistory, clearHistory }
}
