import type { Id } from '@/common/api/call'
import { emitAppEvent, onAppEvent } from '@/shell/events'

/**
 * Fields that an order's page has learnt, under the names that its row in the list has for them. `id` is the one by
 * which the row opens the page.
 */
export type RowChange = { listType: 'taxi' | 'coach' | 'deal' | 'goods' | 'shopping'; id: Id; [field: string]: unknown }

const EVENT = 'refreshOrderData'

/**
 * Reports a change to the list. The list loads anew when the passenger comes back, but until then its row would offer
 * steps that are already done.
 */
export const tellRow = (change: RowChange) => emitAppEvent(EVENT, change)

export const onRowChange = (listener: (change: RowChange) => void) => onAppEvent(EVENT, listener)
