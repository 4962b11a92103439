let clean: ((html: string) => string) | undefined

/** Removes what a back end's text may not do. Undefined until `loadCleaner` has brought it. */
export const cleaner = () => clean

/** A list whose rows hold such texts loads this with its rows. Otherwise each row would grow when its text comes. */
export const loadCleaner = async () => (clean ??= (await import('./sanitize')).sanitize)
