/** All events in the life of the test pages, in order. */
export const log: string[] = []
