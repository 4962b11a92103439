import { enqueue } from './history'

/** A typed address has no state yet, and still opens its page. */
const overlook = (step: Event) => history.state && step.stopImmediatePropagation()

/**
 * For a step back that closes several pages at once: call it before they close. The browser's history follows them only
 * after a pause, and until then the user's steps do nothing. If it followed at once, a second quick step back would lead
 * out of the app.
 */
export function holdHistory(milliseconds: number) {
  enqueue(async () => {
    addEventListener('popstate', overlook, true)
    await new Promise((resolve) => setTimeout(resolve, milliseconds))
    removeEventListener('popstate', overlook, true)
  })
}
