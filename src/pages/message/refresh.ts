import { emitAppEvent, onAppEvent } from '@/shell/events'

const EVENT = 'refreshNotices'

/** Sent to the whole app, because after a reload the list no longer has the tab as its opener. */
export const tellNoticesRead = () => emitAppEvent(EVENT)

export const onNoticesRead = (listener: () => void) => onAppEvent(EVENT, listener)
