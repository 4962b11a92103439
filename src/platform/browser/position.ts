import type { Permission } from '../stand-in/phone'

const MEANINGS: Record<PermissionState, Permission> = {
  granted: 'authorized',
  denied: 'denied',
  prompt: 'not determined',
}
/**
 * Milliseconds. The browser's own time limit starts only after its question about the position, and a web view may
 * never ask it.
 */
const LONGEST = 30_000

/** The result of the last try. Safari and web views don't tell what the person has decided. */
let found: Permission = 'not determined'
let told: PermissionStatus | undefined

export async function watchLocationPermission(): Promise<void> {
  told ??= await navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined)
}

export const locationPermission = (): Permission => (told && told.state !== 'prompt' ? MEANINGS[told.state] : found)

/** The position in WGS 84. The browser itself asks the person for permission. */
export async function browserPosition(timeout: number): Promise<GeolocationCoordinates> {
  let timer: ReturnType<typeof setTimeout> | undefined
  try {
    const { coords } = await new Promise<GeolocationPosition>((resolve, reject) => {
      timer = setTimeout(reject, LONGEST, new Error('no answer'))
      navigator.geolocation.getCurrentPosition(resolve, reject, { enableHighAccuracy: true, timeout })
    })
    found = 'authorized'
    return coords
  } catch (failure) {
    if ((failure as GeolocationPositionError).code === GeolocationPositionError.PERMISSION_DENIED) found = 'denied'
    throw failure
  } finally {
    clearTimeout(timer)
  }
}
