import type { ZorbOrder } from '@/common/api/zorb'
import { dateFormat, momentOf } from '@/common/util/date'

/** When an order of customised goods was placed, in the form of the other orders' times; empty where it doesn't say. */
export const placedAt = ({ createdTime }: Pick<ZorbOrder, 'createdTime'>): string =>
  Number(createdTime) ? dateFormat(momentOf(Number(createdTime)), 'YYYY-MM-DD HH:mm:ss') : ''
