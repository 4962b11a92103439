/*
 * Keeps the sandbox's merchants and their shops as fixed lists, and turns a shop into the two
 * shapes that the app reads. A store points to its merchant by businessId; a merchant may have
 * several stores or none. A query's coordinates pass through placeOf, whose result goes as the
 * starting point into shownStore, which then adds a distance. shownSaleStore builds on shownStore
 * and changes only the name of the id.
 */
import type { SaleStore } from '../../src/common/api/deals'
import type { LifeStore } from '../../src/common/api/purchase'
import { picture } from '../picture'

export type Merchant = { id: number; name: string; logo: string; licences: string[] }

export const merchants: readonly Merchant[] = [
  { id: 61, name: '濠江茶室', logo: 'deal/coffee', licences: ['deal/licence', 'deal/permit'] },
  { id: 62, name: '海灣度假酒店', logo: 'deal/hotel', licences: ['deal/licence'] },
  { id: 63, name: '榮記海鮮飯店', logo: 'deal/seafood', licences: [] },
  { id: 64, name: '瘋堂文娛', logo: 'deal/cinema', licences: ['deal/permit'] },
  // A new merchant without deals.
  { id: 65, name: '福隆餅家', logo: 'deal/biscuits', licences: [] },
  // A merchant without a store or deals, who sends goods by post.
  { id: 66, name: '海風生活百貨', logo: 'mall/tote', licences: ['deal/licence'] },
]

/**
 * The businessId holds a merchant's id, so 61 owns stores 51 and 52. Region and address are kept
 * apart here but joined without a separator for the app, so neither should repeat the other.
 */
export type Store = {
  id: number
  businessId: number
  name: string
  region: string
  address: string
  latitude: number
  longitude: number
  picture: string
  hours: string
  /**
   * May be empty, as for store 54, and reaches the app that way.
   */
  phone: string
}

// prettier-ignore
export const stores: readonly Store[] = [
  { id: 51, businessId: 61, name: '濠江茶室（官也街店）', region: '氹仔', address: '官也街 21 號', latitude: 22.15406, longitude: 113.55666, picture: 'deal/tart', hours: '11:00-21:00', phone: '28820051' },
  { id: 52, businessId: 61, name: '濠江茶室（新馬路店）', region: '中區', address: '新馬路 120 號地下', latitude: 22.18987, longitude: 113.53862, picture: 'deal/coffee', hours: '08:00-19:00', phone: '28330052' },
  { id: 53, businessId: 62, name: '海灣度假酒店（路氹）', region: '路氹', address: '金光大道度假區中央廣場 3 樓', latitude: 22.14495, longitude: 113.56496, picture: 'deal/hotel', hours: '00:00-24:00', phone: '28880053' },
  { id: 54, businessId: 64, name: '瘋堂文娛中心', region: '望德堂', address: '瘋堂斜巷 8 號', latitude: 22.19661, longitude: 113.54582, picture: 'deal/cinema', hours: '10:00-23:30', phone: '' },
  { id: 55, businessId: 63, name: '榮記海鮮飯店', region: '路環', address: '戴紳禮街 1 號', latitude: 22.11705, longitude: 113.55131, picture: 'deal/seafood', hours: '11:30-22:00', phone: '28880055' },
  { id: 56, businessId: 62, name: '海灣度假酒店（新口岸）', region: '新口岸', address: '宋玉生廣場 255 號', latitude: 22.18993, longitude: 113.55194, picture: 'deal/spa', hours: '00:00-24:00', phone: '28750056' },
]

/**
 * Takes the id as a number or as a query's text: '51' and 51 find the same store. An unknown or
 * absent id gives undefined.
 */
export const storeOf = (id: unknown) => stores.find((store) => store.id === Number(id))

/**
 * In degrees. A Store has both fields too, so it can be handed to distanceTo as it is.
 */
type Place = { latitude: number; longitude: number }

/** The passenger's position, if the query names it. */
export const placeOf = ({ latitude, longitude }: Record<string, string | undefined>): Place | null =>
  latitude && longitude ? { latitude: Number(latitude), longitude: Number(longitude) } : null

/** The distance in metres, near enough for a city. */
export function distanceTo({ latitude, longitude }: Place, from: Place): number {
  // Treats the city as flat and turns degrees into metres. A degree of longitude is shorter than
  // one of latitude by the cosine of the latitude, about 0.927 at 22° north, so these factors
  // don't suit places far from there. From store 51 to 52 it is 3975 m north and 1856 m west,
  // which gives 4387 m.
  const [north, east] = [(latitude - from.latitude) * 111_000, (longitude - from.longitude) * 102_900]
  return Math.round(Math.hypot(north, east))
}

/** A store as the app reads it. */
export const shownStore = (store: Store, from: Place | null = null): LifeStore => ({
  id: store.id,
  storeName: store.name,
  storeAddress: store.region + store.address,
  storeFileIdsUrl: [picture(store.picture)],
  businessTime: store.hours,
  storeContactPhone: store.phone,
  latitude: store.latitude,
  longitude: store.longitude,
  ...(from && { distance: distanceTo(store, from) }),
})

/** A store as a deal names it. */
export function shownSaleStore(store: Store, from: Place | null): SaleStore {
  // Takes the id out before the rest is spread, so that the result has storeId and no id. Without
  // a position there is no distance key at all, rather than a null one.
  const { id: storeId, ...shown } = shownStore(store, from)
  return { storeId, ...shown }
}
