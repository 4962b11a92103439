import type { AdvertRecord } from '@/common/api/advert'
import type { AppNotice, AppVersionUpdate, PlatformWithdrawal } from '@/common/api/notice'
import { rethrowBug } from '@/common/rethrowBug'
import { promptsOf } from '@/common/showing/serviceStop'
import { popupAdverts } from '@/features/travel/map/popupAdverts'
import { sortNotices } from './notices'

/** The windows at the app's start, which open one after the other. */
type Step = 'update' | 'push' | 'stop' | 'notices' | 'advert' | 'coupons'
/** The name by which a closed window reports itself. */
export type PopupType = 'upgrade' | 'push' | 'withdrawal' | 'notice' | (string & {})

/**
 * The next step after a closed window. Some windows also open for other reasons; closing them continues the chain in
 * the same way.
 */
const AFTER: Record<string, Step> = { upgrade: 'push', push: 'stop', withdrawal: 'notices', notice: 'advert' }
/** Windows that stay until they are answered, whatever opens and closes over them. */
const FIRM = ['upgrade', 'push']

export type ChainNeeds = {
  adverts: () => readonly AdvertRecord[]
  isLogin: () => boolean
  /** Whether another page lies on top. */
  isCovered: () => boolean
  askUpdate: () => Promise<AppVersionUpdate | null>
  /** The way to ask for the permission for notifications on this phone, if any. */
  pushQuestion: () => 'none' | 'system' | 'window'
  askSystem: () => Promise<void>
  registerPush: () => void
  askPlatformStop: () => Promise<PlatformWithdrawal | null | undefined>
  askNotices: () => Promise<AppNotice[]>
  /** The stored times until which notices stay hidden. */
  noticeTimes: { read: () => unknown; write: (times: object[]) => void }
  showUpdate: (update: AppVersionUpdate) => Promise<void>
  showPushQuestion: () => Promise<void>
  showStop: (record: PlatformWithdrawal) => Promise<void>
  showNotices: (list: AppNotice[]) => Promise<void>
  showAdverts: (list: AdvertRecord[]) => Promise<void>
  showCoupons: () => Promise<void>
}

/**
 * The chain of windows. A step without anything to show leads to the next one. A step that shows a window waits until
 * it is closed. A step that fails ends the chain.
 */
export function popupChain(needs: ChainNeeds) {
  let hasBegun = false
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
      if (!record || !promptsOf(record).inWindow) return 'notices'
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
      rethrowBug(failure)
    } finally {
      isRunning = false
    }
  }

  return {
    /** Begins the chain once, unless the passenger has gone on to another page. */
    async start() {
      if (hasBegun) return
      hasBegun = true
      if (!needs.isCovered()) await run('update')
    },
    async closed(type: PopupType) {
      const next = AFTER[type]
      const isHeld = !hasBegun || isRunning || (open !== null && FIRM.includes(open) && open !== type)
      if (!next || isHeld) return
      open = null
      await run(next)
    },
  }
}
