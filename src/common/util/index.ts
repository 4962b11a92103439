import * as date from './date'
import * as navigation from './navigation'
import * as number from './number'

/** The helpers that screens share, in one record. Import one by its name where you need only one. */
export const $util = { ...navigation, ...date, ...number }
