import type { Page } from '@playwright/test'
import { signIn } from '../passenger'
import { steerPhone } from '../phone'
import { addFault, listed, pressButton, setSwitch } from '../sandbox'
import { isLocating, nextMove, questionIn } from './booking'
import { type Complaint, RULES } from './checks'
import type { Day, Errand, Event, Network } from './dayPlan'
import type { Diary } from './diary'
import { type Call, playPhone } from './phone'
import { type Place, SECOND, type Trouble } from './plan'
import { type Locating, MINUTE, PATIENCE, phoneAt } from './positions'
import { type Control, PAGES, type Sight, look } from './sight'
import { Whereabouts } from './whereabouts'

const BETWEEN_LOOKS = SECOND / 2
const MOST_LOOKS = 240
/** The looks for which the passenger waits for a map that still looks for the phone. */
const PATIENT_LOOKS = 20
/** The last stages of a ride that a card pays. */
const OVER = ['paid', 'takenOver']

/**
 * Calls taxis over a day, while the passenger goes about in the city, and checks that each one is sent to the passenger
 * or to the place that the passenger has chosen.
 */
export async function takeDay(page: Page, { needsDropOff, errands }: Day, diary: Diary) {
  let complaint: Complaint
  let network: Network = { answers: 0, names: 0 }
  /** The back end gives no answer about the last order. */
  let isUnheard = false
  let isClosed = false
  const phone = await playPhone(page, async (call) => {
    if (call.path.endsWith('/order/submit')) hearOrder(call)
    return troubleOf(call)
  })
  const whereabouts = new Whereabouts(phone.now)
  diary.goBy(phone.now)

  function hearOrder({ body }: Call) {
    diary.note(`the order goes out to ${JSON.parse(body!).address}`)
    complaint ??= whereabouts.complaintAbout(JSON.parse(body!))
    isUnheard = false
  }

  function troubleOf({ path }: Call): Trouble | undefined {
    if (isUnheard && /\/livery\/order\/\d+$/.test(path)) return { kind: 'failing call', ending: 'silence' }
    const delay = network.answers + (path.endsWith('/regeo') ? network.names : 0)
    return delay > 0 ? { kind: 'late answer', delay } : undefined
  }

  async function see() {
    const sight = await look(phone.tab)
    diary.see(sight)
    return sight
  }

  /** Lets time pass in small steps, so that each answer comes at its own moment. */
  async function linger(milliseconds: number) {
    for (let passed = 0; passed < milliseconds; passed += SECOND) await phone.pass(SECOND)
  }

  /** The passenger goes to another place, while the phone has another app in front, or none. */
  async function move(minutes: number, to: Place, locating: Locating) {
    whereabouts.move(to, locating)
    await steerPhone(phone.tab, phoneAt(to, locating))
    diary.note(`the passenger is at ${to.name}, the phone's position: ${JSON.stringify(locating)}`)
    await phone.pass(minutes * MINUTE)
  }

  /** Lets the newest ride go on until it has come to one of these stages. */
  async function rideOn(stages: string[]) {
    const isThere = async () => stages.includes((await listed(page, 'ride.orders'))[0]!.split(' ').at(-1)!)
    while (!(await isThere())) await pressButton(page, 'ride.next')
  }

  /** Leaves the app, and comes back to it at another place. An app that was closed starts there. */
  async function travel(...journey: Parameters<typeof move>) {
    if (!isClosed) await phone.tell({ background: true })
    await move(...journey)
    await (isClosed ? phone.open(`/#${PAGES.map}`) : phone.tell({ foreground: true }))
    isClosed = false
  }

  async function changeTab() {
    whereabouts.changeTab()
    await phone.changeTab(`/#${PAGES.map}`)
    await comeHome()
  }

  async function happen(event: Event, { path }: Sight) {
    diary.count(event.kind, path)
    if (event.kind === 'reload') {
      whereabouts.startAnew()
      return phone.startAnew()
    }
    if (event.kind === 'other tab') return changeTab()
    await travel(event.minutes, event.to, event.locating)
    whereabouts.show(path)
  }

  async function nameRider() {
    await phone.tab.getByRole('textbox', { name: '輸入乘車人手機號' }).fill('66880003')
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
    let toast = ''
    let looksInVain = 0
    let { typed, isForOther: needsRider } = errand

    /** An honest passenger who is asked about a wrong pick-up, or sees that there is none, types the place. */
    function hear({ toast }: Sight) {
      const question = questionIn(toast)
      if (question?.isUnsure && question.place)
        complaint ??= whereabouts.complaintAboutQuestion(question.place, isUnheard)
      const isWrong = question && !(question.place && whereabouts.wants(question.place))
      if (isWrong || toast.includes('請先選擇上車地點')) typed ??= whereabouts.here
    }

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
        await linger(PATIENCE)
        await happen(event, sight)
        continue
      }
      if (path === PAGES.rider && !sight.isWaiting) {
        if (needsRider) await nameRider()
        needsRider = false
      }
      if (sight.toast !== toast) hear(sight)
      toast = sight.toast
      // A patient passenger gives the map some seconds to find them.
      looksInVain = isLocating(sight) && !typed ? looksInVain + 1 : 0
      const isWaiting = sight.isWaiting || (looksInVain > 0 && looksInVain < PATIENT_LOOKS)
      const move = isWaiting ? undefined : nextMove(errand, sight, { needsDropOff, needsRider, typed })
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

  /** Waits on the ride's page until the app offers an ordinary taxi as well, and calls it. */
  async function callOrdinaryTaxi() {
    const isOffered = ({ name }: Control) => name.startsWith('同時呼叫')
    // The offer comes after a minute.
    await phone.pass(55 * SECOND)
    let sight = await see()
    for (; !sight.controls.some(isOffered); sight = await see()) await phone.pass(SECOND)
    await make(sight.controls.find(isOffered)!)
    await linger(3 * SECOND)
  }

  /** The taxi comes and takes the passenger to the goal, or somebody else. An app that is still open ends on the home tab. */
  async function ride({ ride, isForOther, goal, locating }: Errand) {
    diary.count(`app ${ride.app}`)
    if (ride.isOrdinary) await callOrdinaryTaxi()
    if (ride.app === 'on the map') await comeHome()
    if (ride.app === 'closed') await phone.close()
    isClosed = ride.app === 'closed'
    isUnheard = ride.isUnheard
    await rideOn(['riding', ...OVER])
    // The taxi's way takes long enough for the app to hear of it.
    if (!isClosed) await linger(6 * SECOND)
    if (!isClosed) await phone.tell({ background: true })
    await move(ride.length, isForOther ? whereabouts.here : goal, locating)
    await rideOn(OVER)
    if (!isClosed) await phone.tell({ foreground: true })
    whereabouts.endRide()
    if (!isClosed) await comeHome()
  }

  await signIn(page)
  // The card pays each ride, so that no unpaid one stands before the next call.
  await pressButton(page, 'payment.bindCards')
  await steerPhone(page, { permissions: { notification: 'authorized', location: 'authorized' } })
  if (!needsDropOff) await setSwitch(page, 'config.dropOff', 'not required')
  await setSwitch(page, 'ride.noCar', 'once-call: choices at 1:00 and 2:00, last notice at 3:00')
  await addFault(page, { path: 'advert/list', kind: 'reply', reply: { code: 200, data: [] } })
  await page.goto(`/#${PAGES.map}`)
  await phone.rest()
  for (const errand of errands) {
    whereabouts.isLater = errand.isLater
    network = errand.network
    const story = errand.ride.isOrdinary ? 'is taken by an ordinary taxi, once that is called too' : 'goes as usual'
    await setSwitch(page, 'ride.story', story)
    await travel(errand.idle, errand.idle === 0 ? whereabouts.here : errand.from, errand.locating)
    diary.count('taxi', JSON.stringify({ ...errand, from: errand.from.name, goal: errand.goal.name }))
    await run(errand)
    if (complaint) throw new Error(`${RULES[complaint.rule]}: ${complaint.about}.`)
    await ride(errand)
  }
}
