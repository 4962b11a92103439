import { onScopeDispose } from 'vue'

/**
 * Only the newest request counts. The promise of an older one never ends, nor does any after the page has gone: the
 * code behind the `await` doesn't run. So put nothing there that others wait for, such as the end of a lock or of a
 * round of polling.
 *
 *     const newest = useNewest()
 *     places.value = await newest(searchPlaces(keyword))
 */
export function useNewest() {
  let last = 0

  function newest<Answer>(request: Promise<Answer>): Promise<Answer> {
    const mine = ++last
    return new Promise((resolve, reject) => {
      request.then(
        (answer) => mine === last && resolve(answer),
        (failure) => mine === last && reject(failure),
      )
    })
  }

  /** Drops all requests that are on their way, for example because the keyword was cleared. */
  const drop = () => void last++

  onScopeDispose(drop)
  return Object.assign(newest, { drop })
}
