import type { Id } from '@/common/api/call'
import { emitAppEvent, onAppEvent } from '@/shell/events'

/** Fields that an order's page has learnt, under the names of its row. `id` is the one by which the row opens the page. */
export type RowChange = { listType: 'taxi' | 'coach' | 'deal' | 'goods' | 'shopping'; id: Id; [field: string]: unknown }

const EVENT = 'refreshOrderData'

/** Lists don't load anew when the passenger comes back: without this a row would go on offering what is done. */
export const tellRow = (change: RowChange) => emitAppEvent(EVENT, change)

export const onRowChange = (listener: (change: RowChange) => void) => onAppEvent(EVENT, listener)
