import { isUnanswered } from '@/common/request'
import { throwFault } from './fault'

/** Nothing where the back end refuses to show it. Without an answer nobody knows: that still fails. */
export async function unlessRefused<Answer>(asking: Promise<Answer>): Promise<Answer | undefined> {
  try {
    return await asking
  } catch (failure) {
    if (isUnanswered(failure)) throw failure
    throwFault(failure)
  }
}
