import { isUnanswered } from '@/common/request'
import { rethrowBug } from '../rethrowBug'

/** Gives nothing if the back end refuses the call. Still fails if there was no answer, since nobody then knows. */
export async function unlessRefused<Answer>(asking: Promise<Answer>): Promise<Answer | undefined> {
  try {
    return await asking
  } catch (failure) {
    if (isUnanswered(failure)) throw failure
    rethrowBug(failure)
  }
}
