/**
 * Every call by its name, for code that chooses one at run time: `$api[name](…)`.
 * A screen that knows its call imports it from its family, which loads no more than that call.
 */
export * as $api from './registry'
