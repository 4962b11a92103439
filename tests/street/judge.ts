import type { Page } from '@playwright/test'
import type { LiveryOrder } from '../../src/common/api/taxi'
import { type Complaint, type Wish, hasOwnTap, isFree, ordersWhatIsShown, saysWhatIsKnown } from './checks'
import type { Diary } from './diary'
import { knownRides } from './knowledge'
import type { Deed } from './passenger'
import type { Call } from './phone'
import { PAGES, type Route, type Sight, routeOf } from './sight'

const DEEDS: Record<string, Deed> = {
  '/prod-api/app/livery/order/submit': 'order',
  '/prod-api/app/livery/payConfig': 'payment',
}

/** Follows all that the passenger sees and taps and all that the app sends, and compares it with the rules. */
export class Judge {
  /** The first rule that was broken. */
  complaint: Complaint
  private wishes: Partial<Record<Deed, Wish>> = {}
  private shownRoute: Route = {}
  /** The rides in the sandbox when the map on the screen asked for unfinished orders. */
  private ridesWhenAsked?: LiveryOrder[]

  constructor(
    private readonly page: Page,
    private readonly diary: Diary,
  ) {}

  object(complaint: Complaint) {
    this.complaint ??= complaint
  }

  see(sight: Sight) {
    if (sight.path === PAGES.plan && !sight.isWaiting) this.shownRoute = routeOf(sight)
    if (sight.path !== PAGES.map) this.ridesWhenAsked = undefined
  }

  hearWish(deed: Deed, isDouble: boolean) {
    this.wishes[deed] = { isDouble, isGranted: false }
  }

  async hearCall({ path, body }: Call) {
    if (path.endsWith('/queryUnfinishOrderList')) this.ridesWhenAsked = await knownRides(this.page)
    const deed = DEEDS[path]
    if (!deed) return
    const wish = this.wishes[deed]
    this.diary.note(`the ${deed} goes out`)
    this.object(hasOwnTap(deed, wish))
    if (deed === 'order') this.object(ordersWhatIsShown(JSON.parse(body!), this.shownRoute))
    if (wish) wish.isGranted = true
  }

  /** The app starts anew, so earlier taps no longer count. */
  hearStart() {
    this.wishes = {}
  }

  /** The fault of a screen that has had enough time to catch up. */
  async flawOf(sight: Sight): Promise<Complaint> {
    if (sight.isAway) return
    return isFree(sight) ?? saysWhatIsKnown(sight, await knownRides(this.page), this.ridesWhenAsked)
  }
}
