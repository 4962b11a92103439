import { changesOf } from '@/common/sending/changesOf'

/** Changes the passenger's home or company address, from whichever page. The later choice counts. */
export const { inTurn: changePlace } = changesOf()
