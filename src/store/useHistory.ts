import { shallowRef } from 'vue'
import { onShow } from '@/shell/lifecycle'
import type { HistoryName } from './histories'
import { useStore } from './'

/**
 * One of the passenger's histories, newest first. It is read anew at each show, since another passenger may have signed
 * in meanwhile.
 */
export function useHistory<Entry>(objType: HistoryName) {
  const store = useStore()
  const entries = shallowRef(store.getHistory<Entry>(objType))
  const read = () => void (entries.value = store.getHistory<Entry>(objType))

  function update(history: Entry, operType: number) {
    store.updateHistory({ history, operType, objType })
    read()
  }

  function clear() {
    store.clearHistory({ objType })
    read()
  }

  onShow(read)
  return { entries, add: (entry: Entry) => update(entry, 0), remove: (entry: Entry) => update(entry, 1), clear }
}
