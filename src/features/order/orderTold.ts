import { emitAppEvent, onAppEvent } from '@/shell/events'

const EVENT = 'order-told'

/** The passenger was told of an order whose page they had closed, and stays where they are. */
export const tellOrderTold = () => emitAppEvent(EVENT)

export const onOrderTold = (listener: () => void) => onAppEvent(EVENT, listener)
