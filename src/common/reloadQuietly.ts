import { inBackground } from './request'
import { rethrowBug } from './rethrowBug'

/**
 * Loads a page's data again without showing a failure, since nobody has tapped for it. This covers the calls that
 * `reload` makes before its first `await`. Wrap later ones in `asFromHere`.
 */
export async function reloadQuietly(reload: () => unknown): Promise<void> {
  try {
    await inBackground(new AbortController().signal, reload)
  } catch (failure) {
    rethrowBug(failure)
  }
}
