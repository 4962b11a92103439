// eslint-disable-next-line no-restricted-imports
import { type Component, defineAsyncComponent, shallowReactive } from 'vue'
import { phoneFetch } from '@/platform/network'

/** Milliseconds before the second try, doubled up to the longest pause: a weak network gives no sign when it is better. */
const FIRST_PAUSE = 2000
const LONGEST_PAUSE = 30_000

let giveChance: () => void
const awaitChance = () => new Promise<void>((resolve) => (giveChance = resolve))
let chance = awaitChance()

/** The network is back, or a page shows: whatever is missing is tried again at once. */
export function tryAgain(): void {
  giveChance()
  chance = awaitChance()
}

const rest = (pause: number, until: Promise<void>) =>
  Promise.race([until, new Promise((resolve) => setTimeout(resolve, pause))])

const unbreakable = new Set<Promise<unknown>>()

/** A request that somebody waits for: it may order or pay, so `breakOffFiles` lets it end. */
export function unbroken<Answer>(request: Promise<Answer>): Promise<Answer> {
  unbreakable.add(request)
  return request.finally(() => unbreakable.delete(request))
}

export const isAnswerAwaited = () => unbreakable.size > 0

async function answersCome() {
  while (unbreakable.size > 0) await Promise.allSettled(unbreakable)
}

/** A browser asks for no file anew while it still waits for it, and it can only break off all that it loads at once. */
export async function breakOffFiles(isStillNeeded: () => boolean): Promise<void> {
  await answersCome()
  if (isStillNeeded()) window.stop()
}

/** A newer release takes the files of this one away. Its start page then names another program, which must be loaded. */
export async function renewApp(isStillNeeded: () => boolean): Promise<void> {
  const program = document.querySelector('script[src]')!.getAttribute('src')!
  const page = await phoneFetch(location.pathname, { cache: 'no-store' }).then(
    (answer) => answer.text(),
    () => '',
  )
  if (!page.includes('id="app"') || page.includes(program)) return
  await answersCome()
  if (isStillNeeded()) location.reload()
}

type Trying = {
  /** Nothing is tried once it says no; the promise then resolves with nothing. */
  isWanted?: () => boolean
  /** A try has failed, and the next one has to wait. */
  onPause?: () => void
  /** The caller has just tried in vain, so a pause comes first. */
  hasFailed?: boolean
}

/** Tries until it has what it needs. Never fails. */
export function keepTrying<Result>(load: () => Promise<Result>): Promise<Result>
export function keepTrying<Result>(load: () => Promise<Result>, trying: Trying): Promise<Result | undefined>
export async function keepTrying<Result>(load: () => Promise<Result>, { isWanted, onPause, hasFailed }: Trying = {}) {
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
    await rest(pause, next)
  }
}

/** Parts of screens whose files aren't here. A lost one is told of when the next try has failed too. */
export const missingParts = shallowReactive(new Map<Component, 'waiting' | 'failed'>())

/**
 * A component whose file is loaded when it is first drawn, and tried again if it is lost. Where a passenger waits for it,
 * `useLatePart` tells how it comes.
 *
 *     const StopBar = lateComponent(() => import('./StopBar.vue'))
 */
export function lateComponent<Part extends Component>(load: () => Promise<{ default: Part }>): Part {
  let isLost = false
  const part: Part = defineAsyncComponent<Part>(async () => {
    missingParts.set(part, 'waiting')
    const onPause = () => (isLost ? void missingParts.set(part, 'failed') : void (isLost = true))
    const file = await keepTrying(load, { onPause })
    missingParts.delete(part)
    return file!
  })
  return part
}
