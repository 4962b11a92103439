/**
 * Helpers whose names are agreed with the operator, but which no screen needs today. Look here before you write one.
 */
import * as address from '@/common/util/address'
import * as date from '@/common/util/date'
import * as navigation from '@/common/util/navigation'
import * as number from '@/common/util/number'
import * as openPages from '@/common/util/openPages'
import * as savedFiles from '@/common/util/savedFiles'
import * as driverApp from '@/features/bridge/driverApp'
import * as redDot from '@/features/messages/redDot'
import * as countdown from './countdown'
import * as paths from './paths'

/** The helpers for pages, days and amounts in one record. */
export const $util = {
  ...address,
  ...openPages,
  ...savedFiles,
  ...driverApp,
  ...redDot,
  ...navigation,
  ...paths,
  ...date,
  ...countdown,
  ...number,
}
