/*
 * Tests the faults, the clock, the token check and how coupons and stops follow the clock.
 * Requests go straight into the Hono app, without a server. The world is shared by all tests, so
 * it is reset after each one; otherwise a fault or a clock setting would leak into the next. Fake
 * timers hold real time still where exact moments are compared.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { DAY, MINUTE, momentOf, now, setClock, timeText } from './clock'
import { heldCoupons } from './coupons/coupons'
import { news, setNews } from './home/news'
import { customerByPhone } from './passengers'
import { resetWorld } from './world'
import { sandbox } from './index'

const send = (path: string, body: object) =>
  sandbox.request(path, { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) })
const read = async (path: string) => (await sandbox.request(path)).json()

afterEach(() => {
  vi.useRealTimers()
  resetWorld()
})

// A `lost` call is carried out and only its answer fails, so the click counts. A `status` fault
// strikes before the work, so it doesn't.
it.each([
  { kind: 'lost', clicks: 1 },
  { kind: 'status', clicks: 0 },
])('a call that meets the fault "$kind" fails, and was carried out $clicks times', async ({ kind, clicks }) => {
  await send('/sandbox/faults', { path: '/clickNum', kind })
  expect((await send('/prod-api/app/advert/clickNum/inc', { ids: [1] })).ok).toBe(false)
  expect((await read('/prod-api/app/advert/list')).data[0].clickNum).toBe(clicks)
})

it('fails a share of the calls, the same ones for the same seed', async () => {
  async function failing(seed: number) {
    // Without this, the fault of the run before would still be in force beside the new one.
    resetWorld()
    await send('/sandbox/faults', { path: '/', kind: 'status', share: 0.2, seed })
    const failed: number[] = []
    for (let call = 0; call < 200; call++)
      if (!(await sandbox.request('/prod-api/app/life/holiday/list')).ok) failed.push(call)
    return failed
  }
  const first = await failing(1)
  // A fifth of 200 calls is 40, and anything from 26 to 54 passes. The exact number depends on the
  // seed.
  expect(Math.abs(first.length - 40)).toBeLessThan(15)
  expect(await failing(1)).toEqual(first)
  expect(await failing(2)).not.toEqual(first)
})

it('runs faster and jumps, and tells the phone how long ago a moment was', () => {
  vi.useFakeTimers({ now: new Date('2026-06-15T10:00:00') })
  const ordered = now()
  setClock({ speed: 10 })
  vi.advanceTimersByTime(MINUTE)
  setClock({ jump: 5 * MINUTE })
  // One real minute at speed 10 makes 10 minutes, and the jump adds 5.
  expect(now() - ordered).toBe(15 * MINUTE)
  // The phone's own clock stands at 10:01, so a moment 15 minutes ago is told as 09:46, although
  // it was 10:00 on that clock when it happened.
  expect(timeText(ordered)).toBe('2026-06-15 09:46:00')
  expect(momentOf('2026-06-15 09:46:00')).toBe(ordered)
})

it('reads what it is set to, and tells its time with each answer, but not its jumps', async () => {
  vi.useFakeTimers({ now: new Date('2026-06-15T21:35:00') })
  // The told time starts at 10:30 and `pass` moves it on to 11:00. The jump moves only the world's
  // own time, so the Date header stays at 11:00.
  setClock({ reads: new Date('2026-06-15T10:30:00').getTime() })
  setClock({ pass: 30 * MINUTE })
  setClock({ jump: 5 * MINUTE })
  const answer = await sandbox.request('/sandbox/clock', { headers: { origin: 'https://app.test' } })
  expect(answer.headers.get('date')).toBe(new Date('2026-06-15T11:00:00').toUTCString())
  expect(answer.headers.get('access-control-expose-headers')).toBe('Date')
  expect([timeText(), now() - momentOf('2026-06-15 10:55:00')]).toEqual(['2026-06-15 11:00:00', 5 * MINUTE])
})

it('goes along with a phone whose clock is played', () => {
  // With `phoneReads` the phone's clock is taken to move along, so here a jump does show in the
  // told time: 10:00 becomes 10:05.
  setClock({ speed: 0, phoneReads: new Date('2026-06-15T10:00:00').getTime() })
  const ordered = now()
  setClock({ jump: 5 * MINUTE })
  expect([timeText(ordered), timeText()]).toEqual(['2026-06-15 10:00:00', '2026-06-15 10:05:00'])
})

it("keeps a passenger's matters from a call without a token", async () => {
  // The codes are those in the body, since `read` doesn't look at the HTTP status.
  expect((await read('/prod-api/app/feedback/list')).code).toBe(401)
  expect((await read('/prod-api/app/express/getStations')).code).toBe(200)
})

it('lets coupons expire and stops pass by its own clock, and tells how that runs', async () => {
  vi.useFakeTimers({ now: new Date('2026-06-15T10:00:00') })
  const passenger = customerByPhone({ phone: '66123456', phoneAreaCode: '00853' })
  expect(heldCoupons(passenger)).not.toEqual([])
  const stop = { withdrawalBeginTime: '2026-07-16 09:00:00', withdrawalEndTime: '', promptType: '', promptContent: '' }
  setNews({ platform: stop })
  // The jump leads from 15 June 10:00 to 16 July 10:00, an hour after the stop began. Told by the
  // phone's clock, which still reads 15 June 10:00, that beginning is 09:00 on the same day.
  setClock({ speed: 3, jump: 31 * DAY })
  expect(heldCoupons(passenger)).toEqual([])
  expect(news().platform).toEqual({ ...stop, withdrawalBeginTime: '2026-06-15 09:00:00' })
  expect((await read('/sandbox/clock')).data).toEqual({ speed: 3, ahead: 31 * DAY })
})
