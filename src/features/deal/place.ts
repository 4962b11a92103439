import type { UserLocation } from '@/common/util/location'

/** What a list's query says of where the passenger is: nothing, where that isn't known. */
export const placeOf = (location: UserLocation | void) =>
  location?.code === 1 ? { longitude: location.longitude, latitude: location.latitude } : {}
