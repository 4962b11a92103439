/** What the page heard, in order. */
export const log: string[] = []
