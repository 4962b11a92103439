import type { AppConfig } from '@/common/api/config'

/** 0: no popup. 1 and 2: offers other ways while the search goes on. 3: the last notice. */
export type NoCarType = 0 | 1 | 2 | 3
export const LAST_NOTICE = 3

/** Reasons for a cancellation. The back end knows them by these texts. */
export const CANCEL_REASON = { byPassenger: '用戶操作取消', expired: '到期自動取消' }
export const cancelReasonIn = (type: NoCarType) => (type === 1 ? CANCEL_REASON.byPassenger : CANCEL_REASON.expired)

function modeOf({ isOpenOnceCall, enableFinalFixedSearch }: AppConfig) {
  if (Number(isOpenOnceCall) === 1) return 'onceCall'
  return enableFinalFixedSearch ? 'finalSearch' : 'plain'
}

/** Two readings of the search clock, in seconds. */
export type Tick = { before: number; seconds: number; cameBack?: boolean; isAlsoCalled?: boolean }

/**
 * The longest step of the search clock, in seconds. A busy phone may miss a second or two. After a longer jump the
 * times in between don't count as passed.
 */
const LONGEST_TICK = 3

/** The popup that is due at a tick of the search clock. */
export function noCarDue(config: AppConfig, { before, seconds, cameBack, isAlsoCalled }: Tick): NoCarType {
  const from = seconds - before > LONGEST_TICK ? seconds - 1 : before
  const passes = (time: unknown) => from < Number(time) && Number(time) <= seconds
  const { searchDuration, firstNotifyTime, lastNotifyTime } = config
  const mode = modeOf(config)

  // The plain mode has a single notice.
  const last = Number(mode === 'plain' ? firstNotifyTime : lastNotifyTime)
  if (passes(last) || (cameBack && last > 0 && seconds >= last)) return LAST_NOTICE
  if (mode === 'plain') return 0
  if (mode === 'finalSearch') return passes(firstNotifyTime) ? 1 : 0
  if (passes(searchDuration)) return 1
  return passes(firstNotifyTime) && !isAlsoCalled ? 2 : 0
}

export type Choice = 'expandSearch' | 'waitAgain' | 'alsoCall' | 'callInstead'

/** The popup's choices besides the cancellation. */
export function choicesOf(config: AppConfig, type: NoCarType, isKestoTaxi: boolean): Choice[] {
  const mode = modeOf(config)
  const ordinaryTaxi: Choice[] = isKestoTaxi ? [mode === 'onceCall' ? 'alsoCall' : 'callInstead'] : []
  if (type !== LAST_NOTICE) return ['expandSearch', ...ordinaryTaxi]
  return mode === 'plain' ? ['waitAgain', ...ordinaryTaxi] : ['waitAgain']
}
