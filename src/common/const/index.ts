/**
 * All tables as one object, `$const`. Import a table by its name instead, and a screen loads only that one. Write
 * tables out, without calls or spreads, so that the build can leave out unused ones.
 */
export * from './tables'
export * as $const from './tables'
