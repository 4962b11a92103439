import { storedToken } from '@/common/token'

let changes: Promise<unknown> = Promise.resolve()

/**
 * Changes the passenger's home or company address, one change after the other from whichever page. Otherwise an older
 * choice could arrive last. A change that still waits at a sign-out never comes.
 */
export function changeInTurn<Answer>(change: () => Promise<Answer>): Promise<Answer> {
  const token = storedToken()
  const mine = changes.then(() => (token === storedToken() ? change() : Promise.reject()))
  changes = mine.catch(() => {})
  return mine
}
