import { inBackground } from '@/common/request'
import { keepTrying } from '@/shell/late'

/** Milliseconds after which a further try counts as lost. */
const PATIENCE = 15_000

/** For what the app can't do without: asks until there is an answer. Only the first failure is told. */
export function keepAsking<Answer>(ask: () => Promise<Answer>, isWanted?: () => boolean) {
  let tries = 0
  return keepTrying(() => (tries++ === 0 ? ask() : inBackground(AbortSignal.timeout(PATIENCE), ask)), { isWanted })
}
