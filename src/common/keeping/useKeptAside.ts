import { watch } from 'vue'
import { getStorage, readAnew, setStorage } from '@/platform/storage'
import { usePage } from '@/shell/lifecycle'

const KEPT = 'keptAside'
/** The oldest records are dropped beyond this number. Far fewer pages can still be reloaded. */
const MOST_KEPT = 20

/**
 * The kept records, by the marks of their pages, the oldest first. They are read anew, since another tab may have kept
 * one.
 */
function keptRecords(): [string, object][] {
  readAnew(KEPT)
  return getStorage(KEPT) ?? []
}

/**
 * Keeps a name and a phone number over a reload without writing them into an address. They lie in the storage until the
 * sign-out, under a random mark. The page's address holds the mark, so only a reload of this very page finds them.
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
    /** The record that the page held before its reload. */
    left: keptRecords().find(([other]) => other === given)?.[1] as Fields | undefined,
    query: () => ({ aside: record() ? mark : undefined }),
  }
}
