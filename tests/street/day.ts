import type { Page } from '@playwright/test'
import { signIn } from '../passenger'
import { steerPhone } from '../phone'
import { addFault, listed, pressButton, setSwitch } from '../sandbox'
import { type Complaint, RULES } from './checks'
import { type Day, type Errand, type Event, MINUTE } from './dayPlan'
import type { Diary } from './diary'
import { playPhone } from './phone'
import { type Place, SECOND } from './plan'
import { type Control, PAGES, type Sight, look } from './sight'
import { Whereabouts, isNear } from './whereabouts'

const BETWEEN_LOOKS = SECOND / 2
/** Milliseconds for which a press waits for the phone's position. */
const PATIENCE = 5 * SECOND
const MOST_LOOKS = 120
const MAPS = [PAGES.map, PAGES.secondMap]

/** The middle of a cell. The passenger may be anywhere in it. */
const CELL = { latitude: 22.1985, longitude: 113.5445, accuracy: 2500 }

/** The place to which the open page would send a taxi. */
function pickupOf({ address }: Sight): { lat: unknown; lng: unknown } {
  const [, lat, lng] = /"location":\{"lat":"?([\d.]+)"?,"lng":"?([\d.]+)/.exec(address) ?? []
  return { lat, lng }
}

/**
 * Calls taxis over a day, while the passenger goes about in the city, and checks that each one is sent to the passenger
 * or to the place that the passenger has chosen.
 */
export async function takeDay(page: Page, { needsDropOff, errands }: Day, diary: Diary) {
  let complaint: Complaint
  const phone = await playPhone(page, async ({ path, body }) => {
    if (!path.endsWith('/order/submit')) return
    diary.note(`the order goes out to ${JSON.parse(body!).address}`)
    complaint ??= whereabouts.complaintAbout(JSON.parse(body!))
    return undefined
  })
  const whereabouts = new Whereabouts(phone.now)
  diary.goBy(phone.now)

  async function see() {
    const sight = await look(page)
    diary.see(sight)
    return sight
  }

  /** Leaves the app, and comes back to it at another place. */
  async function travel(minutes: number, to: Place, { position }: Errand) {
    await phone.tell({ background: true })
    whereabouts.move(to)
    await steerPhone(page, {
      position: position === 'vague' ? CELL : { latitude: to.latitude, longitude: to.longitude },
      positionDelay: typeof position === 'number' ? position : 0,
      permissions: { location: position === 'refused' ? 'denied' : 'authorized' },
    })
    diary.note(`the passenger is at ${to.name}`)
    await phone.pass(minutes * MINUTE)
    await phone.tell({ foreground: true })
  }

  async function happen(event: Event, { path }: Sight, errand: Errand) {
    diary.count(event.kind, path)
    if (event.kind === 'reload') {
      whereabouts.startAnew()
      return phone.startAnew()
    }
    await travel(event.minutes, event.to, errand)
    whereabouts.show(path)
  }

  /** The passenger's next tap, or the text that is typed next. */
  function decide(errand: Errand, sight: Sight, needsRider: boolean, typed?: Place): Control | string | undefined {
    const find = (name: RegExp) => sight.controls.findLast((control) => name.test(control.name))
    const start = find(/出發$|^更改上車地點|上車地點$/)
    if (sight.isAway) return find(/^(allow|back)$/)
    if (sight.dialog !== undefined) return find(/^(確認|我已了解|關閉|取消)$/)
    if (sight.path === PAGES.search) {
      const { name } = sight.address.includes('aimType=start') ? typed! : errand.goal
      return sight.typed === name ? find(new RegExp(`^${name}`)) : name
    }
    if (typed) return start
    if (MAPS.includes(sight.path)) {
      if (errand.isOnSecondMap && sight.path === PAGES.map) return find(/^電召的士$/)
      const tab = sight.controls.find(({ name }) => name === (errand.isLater ? '網上預約' : '立即用車'))
      return tab?.isChosen ? find(needsDropOff ? /^輸入目的地$/ : /^(立即用車|網上預約)$/) : tab
    }
    return find(/^請選擇用車時間$/) ?? (needsRider ? find(/^幫人叫車/) : undefined) ?? find(/^(馬上預約|確認呼叫)$/)
  }

  /** An honest passenger who is asked about a wrong pick-up, or sees that there is none, types the place. */
  function isAskedForPlace(sight: Sight) {
    const { lat, lng } = pickupOf(sight)
    const isElsewhere = sight.toast.includes('未能確認您的位置') && !isNear(whereabouts.here, lat, lng)
    return isElsewhere || sight.toast.includes('請先選擇上車地點')
  }

  async function nameRider() {
    await page.getByRole('textbox', { name: '輸入乘車人手機號' }).fill('66880003')
    const { controls } = await see()
    await phone.tap(controls.findLast(({ name }) => name === '確認')!)
  }

  async function make(move: Control | string) {
    if (typeof move === 'string') return phone.type(move)
    diary.note(`tap: ${move.name}`)
    await phone.tap(move)
  }

  async function run(errand: Errand) {
    const past = new Set<string>()
    let path = ''
    let { typed, isForOther: needsRider } = errand
    if (errand.isRefused)
      await addFault(page, { path: 'order/submit', kind: 'reply', reply: { code: 500, msg: '系統繁忙' }, times: 1 })

    for (let looks = 0; looks < MOST_LOOKS && !complaint; looks++) {
      const sight = await see()
      if (sight.path === PAGES.ride) return
      if (sight.path !== path) whereabouts.show((path = sight.path))
      const event = !typed && !sight.isWaiting && !past.has(path) && errand.eventOn(path)
      if (!typed && !sight.isWaiting) past.add(path)
      if (event) {
        // The app has had the time to find the phone, if it can.
        await phone.pass(PATIENCE)
        await happen(event, sight, errand)
        continue
      }
      if (path === PAGES.rider && !sight.isWaiting) {
        if (needsRider) await nameRider()
        needsRider = false
      }
      if (isAskedForPlace(sight)) typed ??= whereabouts.here
      const move = sight.isWaiting ? undefined : decide(errand, sight, needsRider, typed)
      if (move) await make(move)
      if (typed && path === PAGES.search && typeof move === 'object') {
        whereabouts.choose(typed)
        typed = undefined
      }
      await phone.pass(BETWEEN_LOOKS)
    }
    complaint ??= { rule: 'free', about: 'the passenger gets no further' }
  }

  async function comeHome() {
    for (let sight = await see(); sight.path !== PAGES.map; sight = await see()) {
      await phone.tell({ back: true })
      await phone.pass(BETWEEN_LOOKS)
    }
  }

  /** The taxi comes and takes the passenger to the goal, or somebody else. Ends on the home tab. */
  async function ride(errand: Errand) {
    if (errand.leavesRidePage) await comeHome()
    const isPaid = async () => (await listed(page, 'ride.orders'))[0]!.endsWith(' paid')
    while (!(await isPaid())) await pressButton(page, 'ride.next')
    await travel(errand.length, errand.isForOther ? whereabouts.here : errand.goal, errand)
    whereabouts.endRide()
    await comeHome()
  }

  await signIn(page)
  // The card pays each ride, so that no unpaid one stands before the next call.
  await pressButton(page, 'payment.bindCards')
  await steerPhone(page, { permissions: { notification: 'authorized', location: 'authorized' } })
  if (!needsDropOff) await setSwitch(page, 'config.dropOff', 'not required')
  await addFault(page, { path: 'advert/list', kind: 'reply', reply: { code: 200, data: [] } })
  await page.goto(`/#${PAGES.map}`)
  await phone.rest()
  for (const errand of errands) {
    whereabouts.isLater = errand.isLater
    whereabouts.isFound = typeof errand.position === 'number' && errand.position < PATIENCE
    await travel(errand.idle, errand.idle === 0 ? whereabouts.here : errand.from, errand)
    diary.count('taxi', JSON.stringify({ ...errand, from: errand.from.name, goal: errand.goal.name }))
    await run(errand)
    if (complaint) throw new Error(`${RULES[complaint.rule]}: ${complaint.about}.`)
    await ride(errand)
  }
}
