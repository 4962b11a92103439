import type { CharterBusRequest } from '@/common/api/bus'
import type { Id, Value } from '@/common/api/call'
import type { UserInfo } from '@/common/api/passenger'
import type { Hire } from '@/features/bus/wording'
import { type Opened, readOwnRecord } from '@/shell/address'

/** The booking that the page for choosing a bus hands over. */
export type CharterBusBooking = Pick<
  CharterBusRequest,
  'lat' | 'lon' | 'address' | 'toLat' | 'toLon' | 'toAddress' | 'useTime' | 'useDay'
> & {
  VehicleModel: { productId: Id; carId: Id; merchantId?: Id; attrName?: string; brandName?: string }
  businessDetails?: { merchantName?: string }
  packageDetail?: Hire['package']
}

/** The passenger's entries. */
export type Entries = { isCallOther: boolean; editName: string; editPhone: string; passengerRemark: string }

const isGiven = (value: unknown) => (typeof value === 'string' || typeof value === 'number') && value !== ''

/** Reads the booking. Gives nothing unless it names the bus, the place, the time and the duration. */
export function readBooking(page: Opened): CharterBusBooking | undefined {
  const booking = readOwnRecord<CharterBusBooking>(page, 'info')
  const { address, useTime, useDay, VehicleModel: bus } = booking ?? {}
  return [address, useTime, useDay, bus?.productId, bus?.carId].every(isGiven)
    ? (booking as CharterBusBooking)
    : undefined
}

export function hireOf({ VehicleModel, businessDetails, packageDetail, useTime, useDay }: CharterBusBooking): Hire {
  const { attrName, brandName } = VehicleModel
  return { attrName, brandName, merchantName: businessDetails?.merchantName, useTime, useDay, package: packageDetail }
}

/** The request for a price, in which the user is always the passenger. */
export function priceRequest(booking: CharterBusBooking, user: Partial<UserInfo>): CharterBusRequest {
  const { lat, lon, address, toLat, toLon, toAddress, useTime, useDay } = booking
  const { productId, carId } = booking.VehicleModel
  return {
    orderType: 6,
    lat,
    lon,
    address,
    toLat,
    toLon,
    toAddress,
    useTime,
    useDay,
    productId,
    carId,
    isCallOther: 0,
    passengerAreaCode: user.phoneAreaCode ?? '',
    passengerPhone: user.phone ?? '',
    passengerName: user.name ?? '',
  }
}

/**
 * The request for an order. If the passenger has entered no name or no number, the user's own is sent. The area code is
 * always the user's own.
 */
export function submission(request: CharterBusRequest, amount: Value, entries: Entries) {
  return {
    ...request,
    isCallOther: entries.isCallOther ? 1 : 0,
    passengerPhone: entries.editPhone.trim() || request.passengerPhone,
    passengerName: entries.editName.trim() || request.passengerName,
    amount,
    passengerRemark: entries.passengerRemark,
  }
}
