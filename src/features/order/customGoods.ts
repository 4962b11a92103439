import type { ZorbOrder } from '@/common/api/zorb'
import { dateFormat, momentOf } from '@/common/time/date'

/**
 * The time at which an order of customised goods was placed, in the same form as for other orders. Empty if it is
 * unknown.
 */
export const placedAt = ({ createdTime }: Pick<ZorbOrder, 'createdTime'>): string =>
  Number(createdTime) ? dateFormat(momentOf(Number(createdTime)), 'YYYY-MM-DD HH:mm:ss') : ''
