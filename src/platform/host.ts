// Which of the three builds this is. Known when the app is built, so that none carries what only another one needs.

/** Packed for phones. */
export const isInstalled = import.meta.env.MODE === 'phone'
/** Released for browsers: it has what the browser has, and no more. */
export const isWeb = import.meta.env.MODE === 'web'
/** In a browser on the stand-in phone, beside the sandbox. */
export const isPlayed = import.meta.env.MODE !== 'phone' && import.meta.env.MODE !== 'web'

function findStorage(): Storage | undefined {
  try {
    return localStorage
  } catch {
    return undefined
  }
}

/** A browser may forbid it to a page in another site's frame: then everything lives until the app closes. */
export const browserStorage = findStorage()
