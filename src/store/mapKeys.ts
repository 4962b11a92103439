import { shallowRef } from 'vue'
import { mapKeyList } from '@/common/api/config'
import type { MapKeyKind, MapKeyRecord } from '@/common/api/needs'
import { getStorage, setStorage } from '@/platform/storage'

type MapKeyLists = Record<MapKeyKind, MapKeyRecord[] | null>

/** The chosen key of each kind; the request layer moves it on when a key is spent. */
const CHOSEN_KEY = 'quvanoMapKey'
const BUSINESS_TYPES = { mapLBSkey: 'CALL_LBS', mapSearchKey: 'CALL_SEARCH' } as const

/** Milliseconds for which an answer serves others, too. The first map opens while the launch still asks for the keys. */
const SHARED_FOR = 3000

async function askList(kind: MapKeyKind): Promise<MapKeyRecord[]> {
  const { data } = await mapKeyList({ businessType: BUSINESS_TYPES[kind] })
  return Array.isArray(data) ? data : []
}

const chosenKey = (kind: MapKeyKind) => getStorage<Partial<Record<MapKeyKind, string>>>(CHOSEN_KEY)?.[kind]

/** The keys of the map web services that the back end lends the app. */
export function useMapKeys() {
  const AMapSDKList = shallowRef<MapKeyLists>({ mapLBSkey: null, mapSearchKey: null })

  const newest: Partial<Record<MapKeyKind, Promise<MapKeyRecord[]>>> = {}

  function fetchList(kind: MapKeyKind): Promise<MapKeyRecord[]> {
    if (newest[kind]) return newest[kind]
    const forget = () => delete newest[kind]
    newest[kind] = askList(kind)
    newest[kind].then(() => setTimeout(forget, SHARED_FOR), forget)
    return newest[kind]
  }

  const updateAMapSDKList = (lists: MapKeyLists) => void (AMapSDKList.value = lists)

  async function oneRecord(kind: MapKeyKind): Promise<MapKeyRecord | undefined> {
    const held = AMapSDKList.value[kind]
    const chosen = chosenKey(kind)
    if (held?.length) return held.find((record) => record.keyValue === chosen) ?? held[0]
    const list = await fetchList(kind)
    updateAMapSDKList({ ...AMapSDKList.value, [kind]: list })
    return chosen ? list.find((record) => record.keyValue === chosen) : list[0]
  }

  async function bothLists(): Promise<MapKeyLists> {
    const [mapLBSkey, mapSearchKey] = await Promise.all([fetchList('mapLBSkey'), fetchList('mapSearchKey')])
    if (!mapLBSkey[0] || !mapSearchKey[0]) return { mapLBSkey: [], mapSearchKey: [] }
    setStorage(CHOSEN_KEY, { mapLBSkey: mapLBSkey[0].keyValue, mapSearchKey: mapSearchKey[0].keyValue })
    updateAMapSDKList({ mapLBSkey, mapSearchKey })
    return { mapLBSkey, mapSearchKey }
  }

  /**
   * With a kind, gives the chosen key of that kind; without one, at launch, loads both lists anew. Never fails, since
   * map calls can fall back on the app's own keys.
   */
  function getAMapSKDAction(kind: MapKeyKind): Promise<MapKeyRecord | undefined>
  function getAMapSKDAction(): Promise<MapKeyLists>
  function getAMapSKDAction(kind?: MapKeyKind): Promise<MapKeyRecord | MapKeyLists | undefined> {
    if (kind) return oneRecord(kind).catch(() => undefined)
    return bothLists().catch(() => ({ mapLBSkey: [], mapSearchKey: [] }))
  }

  return { AMapSDKList, updateAMapSDKList, getAMapSKDAction }
}
