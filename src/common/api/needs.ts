export type MapKeyKind = 'mapLBSkey' | 'mapSearchKey'
/** `mapType` "Tencent" marks a key of that service; any other belongs to AMap. */
export type MapKeyRecord = { keyValue: string; mapType?: string }

type ApiNeeds = {
  isLogin: () => boolean
  /** The key chosen for a kind of map request; nothing when the back end has none. */
  mapKey: (kind: MapKeyKind) => Promise<MapKeyRecord | undefined>
  /** All keys of that kind; null until they have come. */
  mapKeys: (kind: MapKeyKind) => readonly MapKeyRecord[] | null
  /** The configuration's `tencentMapkey`, which signs Tencent requests. */
  signingKey: () => Promise<string | undefined>
}

/**
 * The functions of the store that the calls need. The store imports the calls, so they can't import it: it hands these
 * functions over at start, by `Object.assign(apiNeeds, { isLogin: () => store.isLogin, … })`.
 */
export const apiNeeds: ApiNeeds = {
  isLogin: () => false,
  mapKey: async () => undefined,
  mapKeys: () => null,
  signingKey: async () => undefined,
}
