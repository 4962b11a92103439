// eslint-disable-next-line no-restricted-imports
import { type Component, defineAsyncComponent, shallowReactive } from 'vue'
import { phoneFetch } from '@/platform/network'
import { type Page, usePage } from './page'

/**
 * Milliseconds before the second try. The pause then doubles up to the longest one, since a weak network gives no sign
 * when it gets better.
 */
const FIRST_PAUSE = 2000
const LONGEST_PAUSE = 30_000

let giveChance: () => void
const awaitChance = () => new Promise<void>((resolve) => (giveChance = resolve))
let chance = awaitChance()

/** Loads each broken picture again, save those that `LatePicture` tries for. */
function renewPictures() {
  for (const picture of document.querySelectorAll<HTMLImageElement>('img:not(.lost-picture)')) {
    const { src, complete, naturalWidth } = picture
    if (!src || !complete || naturalWidth) continue
    // Safari asks again only after the address was taken away.
    picture.removeAttribute('src')
    picture.src = src
  }
}

/** Retries at once whatever is missing: the network is back, or a page shows. */
export function tryAgain(): void {
  giveChance()
  chance = awaitChance()
  renewPictures()
}

const rest = (pause: number, until: Promise<void>) =>
  Promise.race([until, new Promise((resolve) => setTimeout(resolve, pause))])

/**
 * Starts the app anew if there is a newer release, which has taken away the files of this one. The start page then
 * names another program.
 */
export async function renewApp(isStillNeeded: () => boolean): Promise<void> {
  const program = document.querySelector('script[src]')!.getAttribute('src')!
  const page = await phoneFetch(location.pathname, { cache: 'no-store' }).then(
    (answer) => answer.text(),
    () => '',
  )
  if (page.includes('id="app"') && !page.includes(program) && isStillNeeded()) location.reload()
}

type Trying = {
  /** When it gives false, the tries end, and the promise resolves with nothing. */
  isWanted?: () => boolean
  /** A try has failed, and the next one has to wait. */
  onPause?: () => void
  /** The caller has just failed itself, so a pause comes first. */
  hasFailed?: boolean
  /**
   * Tells whether no passenger waits for it at the moment. Then there are only a few tries, and after them one at each
   * show of a page and return of the network.
   */
  canWait?: () => boolean
}

/** Tries until it has what it needs. Never fails. */
export function keepTrying<Result>(load: () => Promise<Result>): Promise<Result>
export function keepTrying<Result>(load: () => Promise<Result>, trying: Trying): Promise<Result | undefined>
export async function keepTrying<Result>(
  load: () => Promise<Result>,
  { isWanted, onPause, hasFailed, canWait }: Trying = {},
) {
  if (hasFailed) await rest(FIRST_PAUSE, chance)
  for (let pause = FIRST_PAUSE; isWanted?.() ?? true; pause = Math.min(pause * 2, LONGEST_PAUSE)) {
    // A chance that comes during a try counts too.
    const next = chance
    try {
      return await load()
    } catch (failure) {
      if (import.meta.env.DEV && failure instanceof Error) console.error(failure)
      if (next === chance) onPause?.()
    }
    await (canWait?.() && pause === LONGEST_PAUSE ? next : rest(pause, next))
  }
}

/** Parts of screens whose files are missing. A part counts as failed when the second try has failed too. */
export const missingParts = shallowReactive(new Map<Component, 'waiting' | 'failed'>())

/**
 * A component whose file is loaded when it is first drawn, and loaded again if it gets lost. If a passenger waits for
 * it, show its state by `useLatePart`.
 *
 *     const StopBar = lateComponent(() => import('./StopBar.vue'))
 */
export function lateComponent<Part extends Component>(load: () => Promise<{ default: Part }>): Part {
  let isLost = false
  /** The pages that wait for the part. */
  const waiting = new Set<Page>()
  const part = defineAsyncComponent<Part>(async () => {
    missingParts.set(part, 'waiting')
    function onPause() {
      if (isLost) missingParts.set(part, 'failed')
      isLost = true
    }
    const file = await keepTrying(load, { onPause, canWait: () => [...waiting].every(({ visible }) => !visible.value) })
    missingParts.delete(part)
    waiting.clear()
    return file!
  }) as Part & { setup: () => unknown }
  const { setup } = part
  part.setup = () => {
    const draw = setup()
    if (missingParts.has(part)) waiting.add(usePage())
    return draw
  }
  return part
}
