import { getStorage } from '@/platform/storage'

/** A page as the history keeps it. It remembers over a reload that its address came from outside. */
export type Visit = { address: string; isFromOutside: boolean }

/**
 * The browser's history mirrors the page stack: entry i stands for the page at place i. `owner` is the passenger's id,
 * since these addresses hold names and places. Over an entry that `isTwice`, `endWayForward` has laid another one for the
 * same page.
 */
type Entry = { i: number; stack: Visit[]; owner?: unknown; isTwice?: true }

type Mirrored = {
  /** The pages of the stack, oldest first. */
  stack(): Visit[]
  /** The user went back to place i. The stack may stay as it is. */
  back(i: number): void
  /** The user went forward, or typed an address: these pages are to be opened on top. */
  open(visits: Visit[]): void
}

const PATIENCE = 300
/** The key in `sessionStorage` of the pages that were open when the browser left the app. */
const LEFT = 'quvano:left'
/** The address at which the browser has loaded the app. Another one may be typed before the app starts. */
const loadedAt = location.hash

let mirrored: Mirrored
let work = Promise.resolve()
let arrived: (() => void) | null = null

const here = () => history.state as Entry | null
const passenger = () => getStorage<{ id?: unknown }>('userInfo')?.id
const entryOf = (stack: Visit[]): Entry => ({ i: stack.length - 1, stack, owner: passenger() })
/** Another passenger's pages don't come back. A guest's stay for the passenger who signs in. */
const comesBack = ({ owner }: Entry) => !owner || owner === passenger()
const hashOf = (stack: Visit[]) => `#${stack.at(-1)?.address ?? '/'}`
const typed = (): Visit => ({ address: location.hash.slice(1), isFromOutside: true })

/** A browser may refuse a step when too many come at once. The next one puts things right. */
export function enqueue(task: () => Promise<void>) {
  work = work.then(task).catch(() => {})
}

/** Tells `hear` alone of the browser's next steps, not the page stack. A typed address still opens its page. */
export const hearSteps = (hear: typeof arrived) => void (arrived = hear)

function nextArrival(): Promise<boolean> {
  return new Promise((resolve) => {
    const timer = setTimeout(() => finish(false), PATIENCE)
    const finish = (inTime: boolean) => {
      clearTimeout(timer)
      arrived = null
      resolve(inTime)
    }
    arrived = () => finish(true)
  })
}

/**
 * Goes to another of the app's own entries. `history.go` would also count the links that were followed inside embedded
 * web pages. The browser drops old entries; if the wanted one is gone, the app's oldest one is taken.
 */
function travel(steps: number) {
  const { navigation } = window
  const entries = navigation?.entries() ?? []
  const entry =
    entries[(navigation?.currentEntry?.index ?? 0) + steps] ?? entries.find(({ sameDocument }) => sameDocument)
  if (!entry) return history.go(steps)
  // The browser may break a step off. `moveTo` then sees where it stands.
  for (const end of Object.values(navigation.traverseTo(entry.key))) end.catch(() => {})
}

/**
 * An entry that can't be reached is given up after a moment. Without the Navigation API a step may have moved an embedded
 * web page alone, of which nothing is heard: then others follow.
 */
async function moveTo(i: number) {
  let tries = window.navigation ? 1 : history.length
  for (let at = here()?.i; at !== undefined && at !== i; at = here()?.i) {
    travel(i - at)
    if (!(await nextArrival()) && --tries <= 0) return
  }
}

function write(stack: Visit[]) {
  history.replaceState(entryOf(stack), '', hashOf(stack))
}

/** A page was opened on top. */
export function historyGrew() {
  const stack = mirrored.stack()
  enqueue(async () => {
    await moveTo(stack.length - 2)
    history.pushState(entryOf(stack), '', hashOf(stack))
  })
}

/** To be called after pages were closed or replaced, or after going back was refused. */
export function historyChanged() {
  const stack = mirrored.stack()
  enqueue(async () => {
    await moveTo(stack.length - 1)
    write(stack)
  })
}

function settle() {
  const top = mirrored.stack().length - 1
  // A typed address: its entry lies over the top's, whether it opens a page or not.
  if (!here()) write([...mirrored.stack(), typed()])
  const entry = here()!
  if (entry.i < top) mirrored.back(entry.i)
  else if (!comesBack(entry)) historyChanged()
  // On the way back and on the way forward, the other entry of the same page is a step further.
  else if (entry.isTwice) history.go(entry.i > top ? 1 : -1)
  else if (entry.i > top) mirrored.open(entry.stack.slice(top + 1))
}

function keepLeft() {
  try {
    sessionStorage.setItem(LEFT, JSON.stringify(entryOf(mirrored.stack())))
  } catch {
    // The browser may forbid this storage. Then a reload uses the pages in the browser's history.
  }
}

function takeLeft(): Entry | null {
  try {
    const left = sessionStorage.getItem(LEFT)
    sessionStorage.removeItem(LEFT)
    return JSON.parse(left!)
  } catch {
    return null
  }
}

/**
 * The pages that were open when a reload ended. On a slow network the old page lives on for seconds after the tap on
 * "reload", and may open another page. The browser then returns to the earlier address, and its entry has no state.
 */
function reloaded(): Entry | undefined {
  const left = takeLeft()
  const [visit] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
  // Without an address the app has started anew on its first page, and the earlier pages don't come back.
  return left && loadedAt && location.hash === loadedAt && visit?.type === 'reload' ? left : undefined
}

/** Starts the mirror and gives the pages that the browser remembers, oldest first. */
export function startHistory(stack: Mirrored): Visit[] {
  mirrored = stack
  window.addEventListener('pagehide', keepLeft)
  // The browser may have put the app aside and now shows it again without a start. Then the stored pages aren't needed.
  window.addEventListener('pageshow', takeLeft)
  window.addEventListener('popstate', () => {
    // A typed address may come while the app itself takes a step.
    if (arrived && here()) arrived()
    else settle()
  })
  const remembered = reloaded() ?? here()
  if (remembered) return comesBack(remembered) ? remembered.stack : []
  return location.hash.length > 2 ? [typed()] : []
}
