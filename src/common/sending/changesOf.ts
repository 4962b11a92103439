import { patienceNow } from '@/common/slowLine'
import { wait } from '@/common/time/wait'
import { storedToken } from '@/common/token'
import { currentPage } from '@/shell/navigation'
import { changeFrom } from './changeFrom'

/**
 * The changes of what several pages show, such as the cart. Call it once, at the top of a module. A change goes on if the
 * passenger leaves the page, and the next page may already make another one, or load the old state.
 *
 *     const { note, inTurn, ended } = changesOf()
 */
export function changesOf() {
  let changes: Promise<unknown> = Promise.resolve()

  /** Notes a call that makes a change. */
  function note<Answer>(call: Promise<Answer>): Promise<Answer> {
    changes = Promise.allSettled([changes, call])
    return call
  }

  /**
   * Makes a change when the earlier ones have ended. Otherwise an older choice could arrive last. The change doesn't wait
   * long for one that hangs, and never comes if the passenger signs out meanwhile.
   */
  function inTurn<Answer>(change: () => Promise<Answer>): Promise<Answer> {
    const [token, changeHere] = [storedToken(), changeFrom(currentPage(), change)]
    const make = () => (token === storedToken() ? changeHere() : Promise.reject())
    return note(Promise.race([changes, wait(patienceNow())]).then(make))
  }

  /** Resolves when all changes made until now have ended. A load that begins earlier would be out of date. Never fails. */
  const ended = () => changes

  return { note, inTurn, ended }
}
