import { isInstalled } from './host'

/** Milliseconds. A phone answers within a fraction of this, or never. */
const PATIENCE = 3000

/**
 * Waits for an answer of the phone, but not for ever: gives nothing if the phone stays silent. Not for a question that
 * the person answers.
 */
export const soon = <Answer>(answer: Promise<Answer>): Promise<Answer | undefined> =>
  isInstalled ? Promise.race([answer, new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE))]) : answer
