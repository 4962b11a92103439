/*
 * Plays the driver's side of a chat. `awaitAnswer` notes on the conversation when an answer is
 * due, and `letDriversAnswer`, run at the tick, first marks the passenger's messages as read and
 * then writes. The buttons write at once and leave a pending answer alone.
 */
import type { Button } from '../business'
import { SECOND, now } from '../clock'
import { idsOf, isAlive, rides } from '../ride/rides'
import { type Talk, allTalks, isOpen, markRead, say, talkOf } from './conversations'
import { type Content, DRIVER } from './words'

const ANSWERS = [DRIVER.coming, DRIVER.traffic, DRIVER.corner, DRIVER.arrived, DRIVER.seen]
const READS_BEFORE_ANSWERING = 3 * SECOND

const turnOf = ({ lines }: Talk) => lines.filter(({ writer }) => writer === 'driver').length

/** Lets the driver answer after 5 to 10 s. Several messages in quick succession get one answer. */
export function awaitAnswer(talk: Talk) {
  // The delay depends on how often the driver has written: 5 s at first, then 9, then 7, then 5
  // again. `??=` keeps a time already set, so further messages don't postpone the answer.
  talk.answerAt ??= now() + (5 + ((turnOf(talk) * 4) % 6)) * SECOND
}

/**
 * With an answer due after 5 s, the messages turn read from 2 s on and the answer follows at 5 s.
 */
export function letDriversAnswer() {
  for (const talk of allTalks()) {
    const { answerAt: at } = talk
    if (at === undefined) continue
    // A ride that has ended takes its pending answer with it.
    if (!isOpen(talk)) talk.answerAt = undefined
    else if (at - READS_BEFORE_ANSWERING <= now()) markRead(talk, 'passenger')
    // Reads the field again rather than `at`, since it may just have been cleared.
    if (talk.answerAt === undefined || at > now()) continue
    // Dated at the time it was due, so a late tick doesn't shift it. The answers take turns by the
    // number of driver's lines.
    say(talk, 'driver', ANSWERS[turnOf(talk) % ANSWERS.length]!, { at })
    talk.answerAt = undefined
  }
}

const writing = (name: string, title: string, contents: Content[]): Button => ({
  name: `chat.${name}`,
  title,
  press(passenger) {
    // Without a ride under way that has a driver, the button does nothing.
    const ride = rides.of(passenger).find((one) => isAlive(one) && one.detail.hasDriver)
    const talk = ride && talkOf(passenger, idsOf(ride).telecallOrderNo)
    if (talk) say(talk, 'driver', contents[turnOf(talk) % contents.length]!)
  },
})

export const driverButtons = [
  writing('driverWrites', "The newest ride's driver writes", [DRIVER.traffic, DRIVER.arrived]),
  writing('driverShows', "The newest ride's driver sends a picture", [DRIVER.corner]),
]
