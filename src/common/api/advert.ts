import { get, type Id, post, type Value } from './call'

/** An advert; `type` and `bannerPosition` are codes as text. */
export type AdvertRecord = {
  id: Id
  pic: string
  /** An app path or a web address; empty without a target. */
  url: string
  type: string
  bannerPosition: string
  /** 1 the blue taxi, 2 the red one */
  carType?: Value
}

export type AdvertQuery = {
  adPage?: string
  type?: string
  bannerPosition?: Value
  startLongitude?: Value
  startLatitude?: Value
  endLongitude?: Value
  endLatitude?: Value
}

export const advertList = get<(query: AdvertQuery) => AdvertRecord[]>('/app/advert/list')
export const clickNumInc = post<(body: { ids: Id[] }) => void>('/app/advert/clickNum/inc', { changes: false })
