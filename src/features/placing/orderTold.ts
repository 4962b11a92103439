import { emitAppEvent, onAppEvent } from '@/shell/events'

const EVENT = 'order-told'

/** Reports that a dialog has told the passenger of an order, and that they stay on the present page. */
export const tellOrderTold = () => emitAppEvent(EVENT)

export const onOrderTold = (listener: () => void) => onAppEvent(EVENT, listener)
