import { inBackground } from '@/common/request'
import { patienceNow } from '@/common/slowLine'
import { keepTrying } from '@/shell/late'

/** Milliseconds after which a repeated request counts as lost on a usual line. */
const PATIENCE = 15_000

/** Asks until there is an answer, for data that the app can't do without. Only the first failure is shown. */
export function keepAsking<Answer>(ask: () => Promise<Answer>, isWanted?: () => boolean) {
  let tries = 0
  return keepTrying(() => (tries++ === 0 ? ask() : inBackground(AbortSignal.timeout(patienceNow(PATIENCE)), ask)), {
    isWanted,
  })
}
