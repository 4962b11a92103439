// Tells which of the three builds this is. It is known at build time, so that no build carries the code of another.

/** Packed for phones. */
export const isInstalled = import.meta.env.MODE === 'phone'
/** Released for browsers: it has what the browser has, and no more. */
export const isWeb = import.meta.env.MODE === 'web'
/** Runs in a browser on the stand-in phone, beside the sandbox. */
export const isPlayed = import.meta.env.MODE !== 'phone' && import.meta.env.MODE !== 'web'

function findStorage(): Storage | undefined {
  try {
    return localStorage
  } catch {
    return undefined
  }
}

/** A browser may forbid storage to a page in another site's frame. The app then keeps its data only until it closes. */
export const browserStorage = findStorage()
