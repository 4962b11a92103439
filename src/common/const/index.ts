/**
 * Import a table by its name, and a screen loads only what it reads; `$const` is all of them.
 * Tables are written out, without calls or spreads: builds can leave out such values where nobody reads them.
 */
export * from './tables'
export * as $const from './tables'
