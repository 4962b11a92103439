// Tells which of the three builds this is. It is known at build time, so that no build carries the code of another.

/** Packed for phones. */
export const isInstalled = import.meta.env.MODE === 'phone'
/** Released for browsers: it has what the browser has, and no more. */
export const isWeb = import.meta.env.MODE === 'web'
/** Runs in a browser on the stand-in phone, beside the sandbox. */
export const isPlayed = import.meta.env.MODE !== 'phone' && import.meta.env.MODE !== 'web'

/** The address at which a browser opens a page of the released web app. */
export const linkTo = (page: string): string => `${location.origin}${location.pathname}#${page}`

/**
 * The address by which a bank leads back to the app. A browser knows no `scheme` of ours, so it comes to `page`. The
 * bank reads this address, so its query must hold nothing private.
 */
export const wayBack = (scheme: string, page: string): string => (isWeb ? linkTo(page) : scheme)

function findStorage(): Storage | undefined {
  try {
    return localStorage
  } catch {
    return undefined
  }
}

/** A browser may forbid storage to a page in another site's frame. The app then keeps its data only until it closes. */
export const browserStorage = findStorage()
