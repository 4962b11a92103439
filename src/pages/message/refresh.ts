import { emitAppEvent, onAppEvent } from '@/shell/events'

const EVENT = 'refreshNotices'

/** App-wide, because after a reload the list no longer knows the tab as its opener. */
export const tellNoticesRead = () => emitAppEvent(EVENT)

export const onNoticesRead = (listener: () => void) => onAppEvent(EVENT, listener)
