import type { AdvertRecord, AppNotice, AppVersionUpdate, PlatformWithdrawal } from '@/common/api/notice'
import { throwFault } from '@/common/util/fault'
import { promptsOf } from '@/common/util/serviceStop'
import { popupAdverts } from '@/features/travel/map/popupAdverts'
import { sortNotices } from './notices'

/** What the passenger is told at the start, one after the other. */
type Step = 'update' | 'push' | 'stop' | 'notices' | 'advert' | 'coupons'
/** What a closed window calls itself. */
export type PopupType = 'upgrade' | 'push' | 'withdrawal' | 'notice' | (string & {})

/** The step after a closed window. Some windows also open for other reasons; closing them goes on in the same way. */
const AFTER: Record<string, Step> = { upgrade: 'push', push: 'stop', withdrawal: 'notices', notice: 'advert' }
/** These stay until they are answered, whatever opens and closes over them. */
const FIRM = ['upgrade', 'push']

export type ChainNeeds = {
  adverts: () => readonly AdvertRecord[]
  isLogin: () => boolean
  /** Another page lies on top. */
  isCovered: () => boolean
  askUpdate: () => Promise<AppVersionUpdate | null>
  /** Whether and how this phone's owner is asked for notifications. */
  pushQuestion: () => 'none' | 'system' | 'window'
  askSystem: () => Promise<void>
  registerPush: () => void
  askPlatformStop: () => Promise<PlatformWithdrawal | null>
  /** Nobody waits for it. */
  followCallStop: () => void
  askNotices: () => Promise<AppNotice[]>
  /** Until when notices stay hidden, as it was stored. */
  noticeTimes: { read: () => unknown; write: (times: object[]) => void }
  showUpdate: (update: AppVersionUpdate) => Promise<void>
  showPushQuestion: () => Promise<void>
  showStop: (record: PlatformWithdrawal) => Promise<void>
  /** The platform's notice has a bar of its own; nothing where it has none. */
  showStopBar: (record: PlatformWithdrawal | null) => void
  showNotices: (list: AppNotice[]) => Promise<void>
  showAdverts: (list: AdvertRecord[]) => Promise<void>
  showCoupons: () => Promise<void>
}

/** A step that has nothing to show names the next one. One that shows a window waits for its closing; one that fails ends the chain. */
export function popupChain(needs: ChainNeeds) {
  let isRunning = false
  let open: PopupType | null = null

  const steps: Record<Step, () => Promise<Step | void>> = {
    async update() {
      const update = await needs.askUpdate()
      if (!update) return 'push'
      open = 'upgrade'
      await needs.showUpdate(update)
    },
    async push() {
      const question = needs.pushQuestion()
      needs.registerPush()
      if (question === 'window') {
        open = 'push'
        return needs.showPushQuestion()
      }
      if (question === 'system') await needs.askSystem()
      return 'stop'
    },
    async stop() {
      const record = await needs.askPlatformStop()
      needs.followCallStop()
      const { inWindow, inBar } = promptsOf(record)
      needs.showStopBar(inBar ? record : null)
      if (!record || !inWindow) return 'notices'
      if (!needs.isCovered()) await needs.showStop(record)
    },
    async notices() {
      const rows = await needs.askNotices()
      const { shown, hidden } = sortNotices(rows, needs.noticeTimes.read(), Date.now())
      needs.noticeTimes.write(hidden)
      if (shown.length === 0) return 'advert'
      if (!needs.isCovered()) await needs.showNotices(shown)
    },
    async advert() {
      const adverts = popupAdverts(needs.adverts())
      if (adverts.length === 0) return needs.isLogin() ? 'coupons' : undefined
      if (!needs.isCovered()) await needs.showAdverts(adverts)
    },
    coupons: () => needs.showCoupons(),
  }

  async function run(first: Step) {
    isRunning = true
    try {
      for (let step: Step | void = first; step;) step = await steps[step]()
    } catch (failure) {
      throwFault(failure)
    } finally {
      isRunning = false
    }
  }

  return {
    start: () => run('update'),
    async closed(type: PopupType) {
      const next = AFTER[type]
      const isHeld = isRunning || (open !== null && FIRM.includes(open) && open !== type)
      if (!next || isHeld) return
      open = null
      await run(next)
    },
  }
}
