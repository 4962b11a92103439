/** All events that the page has heard, in order. */
export const log: string[] = []
