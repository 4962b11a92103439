import type { Id } from '@/common/api/call'
import { emitAppEvent, onAppEvent } from '@/shell/events'

/** Fields that an order's page has learnt, under the names of its row. `id` is the one by which the row opens the page. */
export type RowChange = { listType: 'taxi' | 'coach' | 'deal' | 'goods' | 'shopping'; id: Id; [field: string]: unknown }

const EVENT = 'refreshOrderData'

/** A list loads anew when the passenger comes back; until it has, or when that fails, its row would offer what is done. */
export const tellRow = (change: RowChange) => emitAppEvent(EVENT, change)

export const onRowChange = (listener: (change: RowChange) => void) => onAppEvent(EVENT, listener)
