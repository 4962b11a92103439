/**
 * Helpers whose names are agreed with the operator, but which no screen needs today. Look here before you write one.
 */
import * as openPages from '@/common/opening/openPages'
import * as navigation from '@/common/phone/otherApps'
import * as savedFiles from '@/common/phone/savedFiles'
import * as address from '@/common/text/address'
import * as number from '@/common/text/number'
import * as date from '@/common/time/date'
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
