import { onScopeDispose } from 'vue'

/**
 * The newest request wins. An older one's answer, or failure, never arrives: the code behind `await` doesn't go on.
 * Nor does it when the page has gone. So nothing that others wait for (a lock, a round of polling) may stand behind it.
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

  /** Nothing that is on its way matters any more, for example because the keyword was cleared. */
  const drop = () => void last++

  onScopeDispose(drop)
  return Object.assign(newest, { drop })
}
