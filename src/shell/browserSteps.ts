import { enqueue, hearSteps } from './history'

/**
 * Ends the browser's way forward, which leads to closed pages: a new entry for the page on top takes their place. It
 * takes no step back for this, since the user may just be going back too. A page may call it while it closes.
 */
export async function endWayForward() {
  // By then the pages below have come into sight, and the history follows them first.
  await Promise.resolve()
  enqueue(async () => {
    const { state } = history
    history.replaceState({ ...state, isTwice: true }, '')
    history.pushState(state, '')
  })
}

/**
 * For a step back that closes several pages at once: call it before they close. The browser's history follows them only
 * after a pause, and until then the user's steps do nothing. If it followed at once, a second quick step back would lead
 * out of the app.
 */
export function holdHistory(milliseconds: number) {
  enqueue(async () => {
    hearSteps(() => {})
    await new Promise((resolve) => setTimeout(resolve, milliseconds))
    hearSteps(null)
  })
}
