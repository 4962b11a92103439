import { isInstalled } from './host'

/** Milliseconds. A phone answers within a fraction of this, or never. */
const PATIENCE = 3000

/** Waits for an answer of the phone, but not for ever. Not for a question that the person answers. */
export const soon = (answer: Promise<unknown>): Promise<unknown> =>
  isInstalled ? Promise.race([answer, new Promise((resolve) => setTimeout(resolve, PATIENCE))]) : answer
