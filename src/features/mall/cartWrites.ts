import { changesOf } from '@/common/sending/changesOf'

/** The changes of the passenger's cart. */
export const { note: noteCartWrite, inTurn: writeInTurn, ended: whenCartIsWritten } = changesOf()
