import type { Value } from '@/common/api/call'
import type { PlatformWithdrawal } from '@/common/api/notice'
import type { PickupPoint, ServiceArea } from '@/common/api/taxi'

/** GCJ-02 degrees, as numbers or as their decimal texts. */
export type Place = { lat: Value; lng: Value }

/** A position of the phone, and the time at which the phone was there. */
export type Whereabouts = { lat: number; lng: number; at: number }

/** A pick-up or drop-off. */
export type SiteResult = {
  title: string
  address: string
  adCode: string
  /** Whether the place lies inside the service area. */
  scope: boolean
  location: Place
  /** Where the phone was when it set this pick-up. Missing if the passenger has chosen the place. */
  phone?: Whereabouts
  /** The time at which the passenger chose this pick-up. Missing if the phone has set it. */
  chosenAt?: number
}

/** The places of a ride, as one page hands them to the next. `result` is the pick-up. */
export type AddressDetails = {
  result: SiteResult
  toAddress?: string
  toLat?: Value
  toLon?: Value
  /** Whether the drop-off lies inside the service area. */
  scope?: boolean
  /** The time of a booked ride. */
  timePicker?: Partial<TimePicker>
}

/** A chosen booking time. Without a choice all three texts are empty. */
export type TimePicker = {
  /** Date and time, and the same with the weekday. */
  useTimeName: string
  useDayTimeName: string
  /** The time as the order contains it. */
  useTime: string
}

/** The place that is being chosen: the pick-up or the drop-off. */
export type Aim = 'start' | 'end'

/** A ride on its way through the booking pages. */
export type Booking = {
  /** One of `TAB`; `appointment` in an address. */
  tabIndex: number
  addressDetails: AddressDetails
  /** The page where the booking began: INDEX or MACAO. */
  pageFrom: string
  /** Not 0 if the ordinary-taxi service had no car and has sent the passenger here. */
  kestoNoCarJumpFlag: number
  /** The time from which the ride waits in the address search for its other place. */
  waitsSince?: number
}

/** A recommended pick-up point as it is shown around the pin. */
export type NearbyPoint = PickupPoint & {
  /** Metres from the pin. */
  distance: number
  /** The pick-up-limit area of the point. */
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
