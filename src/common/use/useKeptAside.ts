import { watch } from 'vue'
import { getStorage, readAnew, setStorage } from '@/platform/storage'
import { usePage } from '@/shell/lifecycle'

const KEPT = 'keptAside'
/** Pages that can still be reloaded are fewer. */
const MOST_KEPT = 20

/** By the marks of their pages, the oldest first. Another tab of the browser may have kept one. */
function keptRecords(): [string, object][] {
  readAnew(KEPT)
  return getStorage(KEPT) ?? []
}

/**
 * A name and a number that a reload must bring back and no address may tell. They lie in the storage until the sign-out,
 * under a random mark that the page's address bears: so only a reload of this very page finds them.
 *
 *     const aside = useKeptAside(() => rider.value)
 *     rider.value = aside.left
 *     useKeptInAddress(() => ({ time: time.value, ...aside.query() }))
 */
export function useKeptAside<Fields extends object>(record: () => Fields | null | undefined) {
  const { query, isFromOutside } = usePage()
  const given = isFromOutside ? undefined : query.aside
  const mark = given ?? crypto.randomUUID()

  watch(record, (now) => {
    const others = keptRecords().filter(([other]) => other !== mark)
    setStorage(KEPT, now ? [...others, [mark, now]].slice(-MOST_KEPT) : others)
  })

  return {
    /** What the page held before its reload. */
    left: keptRecords().find(([other]) => other === given)?.[1] as Fields | undefined,
    query: () => ({ aside: record() ? mark : undefined }),
  }
}
