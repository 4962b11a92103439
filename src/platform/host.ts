/**
 * Packed for phones ("vite build --mode phone"), not opened in a browser. Known when the app is built,
 * so that neither kind carries what only the other one needs.
 */
export const isInstalled = import.meta.env.MODE === 'phone'

function findStorage(): Storage | undefined {
  try {
    return localStorage
  } catch {
    return undefined
  }
}

/** A browser may forbid it to a page in another site's frame: then everything lives until the app closes. */
export const browserStorage = findStorage()
