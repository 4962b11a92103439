/** What the pages of the tests lived through, in order. */
export const log: string[] = []
