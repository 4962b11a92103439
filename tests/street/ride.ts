import type { Page } from '@playwright/test'
import { signIn } from '../passenger'
import { steerPhone } from '../phone'
import { setSwitch } from '../sandbox'
import { type Complaint, RULES } from './checks'
import type { Diary } from './diary'
import { Judge } from './judge'
import { isBeingBooked } from './knowledge'
import { type Deed, type Move, passengerOf } from './passenger'
import { type Call, playPhone } from './phone'
import { type Interruption, type Plan, SECOND } from './plan'
import { type Control, PAGES, type Sight, legOf, look } from './sight'

/** Milliseconds between two looks of a passenger who acts, who watches, and who has watched for a while. */
const [ACTING, WATCHING, DOZING] = [SECOND / 2, 2 * SECOND, 7 * SECOND]
/**
 * The time that a screen needs to catch up: a call is given up after a minute, and the slowest polling asks twice a
 * minute.
 */
const CATCHING_UP = 100 * SECOND
const LONGEST_STORM = 480 * SECOND
const LONGEST_RIDE = 900 * SECOND
const PACE = 'five times faster'

function counter() {
  const counts = new Map<string, number>()
  return (name: string) => counts.set(name, (counts.get(name) ?? 0) + 1).get(name)!
}

async function openMap(page: Page, { start, story, booking }: Plan) {
  await signIn(page)
  await steerPhone(page, { position: start, permissions: { notification: 'authorized' } })
  await setSwitch(page, 'ride.pace', PACE)
  await setSwitch(page, 'ride.story', story)
  await setSwitch(page, 'payment.booking', booking)
  await page.goto(`/#${PAGES.map}`)
}

/**
 * Takes a ride from the map to the rating, through all mishaps of the plan. Throws at the first rule that is broken.
 */
export async function takeRide(page: Page, plan: Plan, diary: Diary) {
  const passenger = passengerOf(plan)
  const judge = new Judge(page, diary)
  const phone = await playPhone(page, meetCall)
  const nth = counter()
  let isLull = false
  let nextLull = plan.stormAfter(0)
  diary.goBy(phone.now)

  async function meetCall(call: Call) {
    await judge.hearCall(call)
    if (isLull || phone.now() > LONGEST_STORM) return
    const trouble = plan.troubleOf(call.path, nth(call.path))
    if (trouble)
      diary.count(trouble.kind, `${call.path}, ${'delay' in trouble ? `${trouble.delay} ms` : trouble.ending}`)
    return trouble
  }

  async function see() {
    const sight = await look(page)
    diary.see(sight)
    judge.see(sight)
    return sight
  }

  async function tap(control: Control, means?: Deed) {
    const bounce = plan.bounceOf(nth('tap'))
    if (means) judge.hearWish(means, Boolean(bounce))
    if (bounce) diary.count('double tap', `${control.name}, ${bounce} ms apart`)
    else diary.note(`tap: ${control.name}`)
    await phone.tap(control)
    if (!bounce) return
    await phone.pass(bounce)
    await phone.tap(control)
  }

  function make(move: NonNullable<Move>) {
    if ('tap' in move) return tap(move.tap, move.means)
    diary.note(JSON.stringify(move))
    if ('type' in move) return phone.type(move.type)
    if ('key' in move) return phone.tell({ back: true })
    judge.hearStart()
    return phone.startAnew(move.open)
  }

  /** Waits, with a calm network and without taps, until the screen is free and right. */
  async function lull() {
    diary.count('lull')
    isLull = true
    await phone.pass(ACTING)
    if ((await judge.flawOf(await see())) || (await isBeingBooked(page))) judge.object(await waitForScreen())
    isLull = false
    nextLull = phone.now() + plan.stormAfter(nth('lull'))
  }

  /** Waits for the screen while the ride stands still. Gives the fault that is left when the time is over. */
  async function waitForScreen() {
    await setSwitch(page, 'ride.pace', 'only step by step')
    const end = phone.now() + CATCHING_UP
    let flaw: Complaint
    let wasBeingBooked: boolean
    do {
      await phone.pass(DOZING)
      wasBeingBooked = await isBeingBooked(page)
      flaw = await judge.flawOf(await see())
    } while ((flaw || wasBeingBooked) && phone.now() < end)
    await setSwitch(page, 'ride.pace', PACE)
    return flaw
  }

  async function switchApps(away: number) {
    await phone.tell({ background: true })
    await phone.pass(away)
    await phone.tell({ foreground: true })
  }

  async function interrupt(interruption: Interruption) {
    diary.count(interruption.kind)
    if (interruption.kind === 'app switch') await switchApps(interruption.away)
    else if (interruption.kind === 'back key') await phone.tell({ back: true })
    else {
      judge.hearStart()
      await phone.startAnew()
    }
    await phone.pass(ACTING)
    if (plan.pausesAfter(nth('interruption'))) nextLull = phone.now()
  }

  async function goOn(sight: Sight) {
    if (phone.now() >= nextLull) return lull()
    const leg = legOf(sight)
    const interruption = leg && plan.interruptionAt(leg, nth(leg))
    if (interruption) return interrupt(interruption)
    const move = passenger.moveAt(sight)
    if (!move) return phone.pass(passenger.isDozing() ? DOZING : WATCHING)
    await make(move)
    await phone.pass(ACTING)
  }

  await openMap(page, plan)
  await phone.rest()
  for (let sight = await see(); !judge.complaint && !passenger.isDone(sight); sight = await see()) {
    await goOn(sight)
    if (phone.now() > LONGEST_RIDE) judge.object({ rule: 'free', about: 'the passenger gets no further' })
  }
  if (!judge.complaint) await lull()
  if (judge.complaint) throw new Error(`${RULES[judge.complaint.rule]}: ${judge.complaint.about}.`)
}
