import type { Value } from '@/common/api/call'
import type { PlatformWithdrawal } from '@/common/api/notice'
import type { PickupPoint, ServiceArea } from '@/common/api/taxi'

/** GCJ-02 degrees, as numbers or as their decimal texts. */
export type Place = { lat: Value; lng: Value }

/** A chosen pick-up or drop-off. */
export type SiteResult = {
  title: string
  address: string
  adCode: string
  /** Inside the service area. */
  scope: boolean
  location: Place
}

/** A ride's places, as one page hands them to the next; `result` is the pick-up. */
export type AddressDetails = {
  result: SiteResult
  toAddress?: string
  toLat?: Value
  toLon?: Value
  /** The drop-off lies inside the service area. */
  scope?: boolean
  /** The time of a booked ride. */
  timePicker?: Partial<TimePicker>
}

/** A chosen booking time; all three texts are empty while there is none. */
export type TimePicker = {
  /** Date and time, and the same with the weekday. */
  useTimeName: string
  useDayTimeName: string
  /** As the order carries it. */
  useTime: string
  /** Where the wheels of day, hour and minute stood. */
  selectIndex: number[]
}

/** Which place is being chosen: the pick-up or the drop-off. */
export type Aim = 'start' | 'end'

/** A ride on its way through the booking pages. */
export type Booking = {
  /** One of `TAB`; `appointment` in an address. */
  tabIndex: number
  addressDetails: AddressDetails
  /** Where it began: INDEX or MACAO. */
  pageFrom: string
  /** Not 0 when the ordinary taxis had no car and handed the passenger over. */
  kestoNoCarJumpFlag: number
}

/** Tells the search and the confirmation which ride they serve, for which page, and in a limit area from which point. */
export type PickupPointInfo = Booking & { pRoute: string } & Partial<Omit<NearbyPoint, 'guideContent'>> & {
    guideContent?: boolean
  }

/** A recommended pick-up point as it is shown around the pin. */
export type NearbyPoint = PickupPoint & {
  /** Metres from the pin. */
  distance: number
  /** The pick-up-limit area that it belongs to. */
  areaData?: ServiceArea
}

export type NoticeType = 'withdrawal' | 'flightIndex' | 'flightMacao'
export type ShowNotice = (text: string, type: NoticeType) => unknown
/** The notice window inside a page. */
export type PageNotice = { list: (PlatformWithdrawal | { promptContent: string })[]; show: boolean; type: NoticeType }

export const noSite = (): SiteResult => ({
  scope: true,
  address: '',
  title: '',
  adCode: '820004',
  location: { lat: '', lng: '' },
})
