import type { AppConfig } from '@/common/api/config'

/** 0 no popup; 1 and 2 offer other ways while the search goes on; 3 is the last notice. */
export type NoCarType = 0 | 1 | 2 | 3
export const LAST_NOTICE = 3

/** The back end knows these reasons by their wording. */
export const CANCEL_REASON = { byPassenger: '用戶操作取消', expired: '到期自動取消' }
export const cancelReasonIn = (type: NoCarType) => (type === 1 ? CANCEL_REASON.byPassenger : CANCEL_REASON.expired)

function modeOf({ isOpenOnceCall, enableFinalFixedSearch }: AppConfig) {
  if (Number(isOpenOnceCall) === 1) return 'onceCall'
  return enableFinalFixedSearch ? 'finalSearch' : 'plain'
}

/** Two readings of the search clock, in seconds. */
export type Tick = { before: number; seconds: number; cameBack?: boolean; isAlsoCalled?: boolean }

/** A busy phone may miss a second or two; a clock that jumps farther has not passed the times in between. */
const LONGEST_TICK = 3

/** The popup that a tick of the search clock raises, if any. */
export function noCarDue(config: AppConfig, { before, seconds, cameBack, isAlsoCalled }: Tick): NoCarType {
  const from = seconds - before > LONGEST_TICK ? seconds - 1 : before
  const passes = (time: unknown) => from < Number(time) && Number(time) <= seconds
  const { searchDuration, firstNotifyTime, lastNotifyTime } = config
  const mode = modeOf(config)

  if (cameBack && Number(lastNotifyTime) > 0 && seconds >= Number(lastNotifyTime)) return LAST_NOTICE
  if (mode === 'plain') return passes(firstNotifyTime) ? LAST_NOTICE : 0
  if (passes(lastNotifyTime)) return LAST_NOTICE
  if (mode === 'finalSearch') return passes(firstNotifyTime) ? 1 : 0
  if (passes(searchDuration)) return 1
  return passes(firstNotifyTime) && !isAlsoCalled ? 2 : 0
}

export type Choice = 'expandSearch' | 'waitAgain' | 'alsoCall' | 'callInstead'

/** What the popup offers beside cancelling. */
export function choicesOf(config: AppConfig, type: NoCarType, isKestoTaxi: boolean): Choice[] {
  const mode = modeOf(config)
  const ordinaryTaxi: Choice[] = isKestoTaxi ? [mode === 'onceCall' ? 'alsoCall' : 'callInstead'] : []
  if (type !== LAST_NOTICE) return ['expandSearch', ...ordinaryTaxi]
  return mode === 'plain' ? ['waitAgain', ...ordinaryTaxi] : ['waitAgain']
}
