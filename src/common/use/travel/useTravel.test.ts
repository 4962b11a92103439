import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import type { RequestOptions } from '@/common/request'
import { getStorage } from '@/platform/storage'
import { steer } from '@/platform/standIn'
import { inPage } from '../../../../tests/in-page'
import { useTravel } from './useTravel'

const SPOT = { latitude: 22.185658, longitude: 113.558631 }
/** Another place, by the third decimal of its longitude. */
const at = (digit: number) => ({ latitude: SPOT.latitude, longitude: Number(`113.55${digit}`) })

type Answer = (options: RequestOptions) => unknown
const net = vi.hoisted(() => ({ answers: {} as Record<string, Answer>, asked: [] as string[] }))
vi.mock('@/common/request', () => ({
  requestNeeds: {},
  request: vi.fn(async (options: RequestOptions) => {
    net.asked.push(options.url)
    const found = Object.entries(net.answers).find(([part]) => options.url.includes(part))
    const answer = found ? await found[1](options) : null
    if (answer instanceof Error) throw answer
    return options.url.includes('/v3/') ? answer : { code: 200, data: answer }
  }),
}))

const opened = vi.hoisted(() => [] as string[])
vi.mock('@/shell/navigation', async (original) => ({
  ...(await original<object>()),
  currentPage: () => ({ path: '/pages/travel/macao' }),
  navigateTo: async (address: string) => {
    opened.push(address)
    return { channel: { on: () => {} } }
  },
}))

const named = (name: string, location = '113.5599,22.1859', adcode = '820003') => ({
  info: 'OK',
  regeocode: { pois: [{ id: '1', name, type: '', address: '', distance: '5', location }], addressComponent: { adcode, city: [] } },
})
/** An answer that comes when the test wants it. */
function later() {
  let come!: (answer: unknown) => void
  const answer = new Promise((resolve) => (come = resolve))
  return { answer, come }
}

const names = () => net.asked.filter((url) => url.includes('regeo')).length
const flush = async () => {
  for (let i = 0; i < 60; i++) await Promise.resolve()
}

function open() {
  const { result: travel, page, close } = inPage(() => useTravel({ pageFrom: 'MACAO' }))
  let centre = SPOT
  const tellEnd = (cause: 'gesture' | 'app', scale: number) => travel.getCenterLanLat({ type: 'end', cause, centre, scale })
  travel.mapView.value = {
    moveTo(point, scale = travel.map.scale) {
      centre = point
      void nextTick(() => tellEnd('app', scale))
    },
    centre: () => centre,
    scale: () => travel.map.scale,
    fit: () => {},
    size: { width: 390, height: 600 },
  }
  const lift = () => travel.getCenterLanLat({ type: 'begin', cause: 'gesture' })
  async function drop(point: typeof SPOT, scale = travel.map.scale) {
    centre = point
    tellEnd('gesture', scale)
    await vi.advanceTimersByTimeAsync(600)
    await flush()
  }
  const drag = async (point: typeof SPOT) => {
    lift()
    await drop(point)
  }
  return { travel, page, close, lift, drop, drag, where: () => centre }
}
type World = ReturnType<typeof open>

let world: World
beforeEach(async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  localStorage.clear()
  net.answers = { regeo: () => named('藝術博物館') }
  steer({ os: 'ios', permissions: { location: 'authorized' }, position: SPOT })
  world = open()
  await world.travel.goOrigin(false)
  await vi.advanceTimersByTimeAsync(1000)
  net.asked.length = 0
  opened.length = 0
})
afterEach(() => {
  world.close()
  vi.useRealTimers()
})

const title = () => world.travel.addressDetails.value.result.title

describe('the pin and its name', () => {
  test('starts where the phone is, with one question', () => {
    expect([title(), world.travel.departureTopAddress.value, world.travel.map.scale, world.travel.map.moving]).toEqual(['藝術博物館', '藝術博物館', 17, false])
    expect(JSON.parse(getStorage('mapAddress')!).result.title).toBe('藝術博物館')
  })

  test('asks for no name within a few metres, and once 600 ms after the last move', async () => {
    await world.drag({ longitude: 113.558699, latitude: 22.185651 })
    expect([names(), world.travel.map.moving]).toEqual([0, false])
    await world.drop({ longitude: 113.558699, latitude: 22.185661 }, 17)
    expect(names()).toBe(1)
  })

  test('late names of earlier places change nothing', async () => {
    const [first, second] = [later(), later()]
    net.answers = { regeo: ({ url }) => (url.includes('113.551') ? first.answer : second.answer) }
    await world.drag(at(1))
    await world.drag(at(2))
    second.come(named('第二'))
    await flush()
    first.come(named('第一'))
    await flush()
    expect([title(), names()]).toEqual(['第二', 2])
  })

  test('a way back to the old place outdates the name that was asked for', async () => {
    const { answer, come } = later()
    net.answers = { regeo: () => answer }
    await world.drag(at(1))
    await world.drag(SPOT)
    come(named('第一'))
    await flush()
    expect([title(), world.travel.map.moving, names()]).toEqual(['藝術博物館', false, 1])
  })

  test('a name that comes while the finger holds the map is asked for again where the finger stops', async () => {
    const { answer, come } = later()
    net.answers = { regeo: () => answer }
    await world.drag(at(1))
    world.lift()
    come(named('第一'))
    await flush()
    expect([title(), world.travel.map.moving]).toEqual(['藝術博物館', true])
    await world.drop(at(1))
    expect(title()).toBe('第一')
  })

  test.each([
    ['no answer', () => new Error()],
    ['nothing around', () => ({ info: 'OK', regeocode: { pois: [], addressComponent: { adcode: [], city: [] } } })],
    ['a refusal', () => ({ info: 'INVALID_PARAMS' })],
  ])('with %s the pin stays lifted, and the same place can be tried again', async (_case, answer) => {
    net.answers = { regeo: answer }
    await world.drag(at(1))
    expect([title(), world.travel.map.moving]).toEqual(['藝術博物館', true])
    net.answers = { regeo: () => named('第一') }
    await world.drag(at(1))
    expect([title(), world.travel.map.moving]).toEqual(['第一', false])
  })

  test.each([
    ['android', '113.5599', 0],
    ['ios', '113.551', 1],
  ] as const)('after a pinch on %s the map stands at %s', async (os, longitude, questions) => {
    steer({ os })
    // The pick-up is the known place, not the point under the pin.
    world.travel.remember({ lng: 113.5599, lat: 22.1859 })
    world.lift()
    await world.drop(at(1), 15.5)
    expect([String(world.where().longitude), names(), world.travel.map.scale]).toEqual([longitude, questions, 15.5])
  })
})

test('a failed first name frees the map', async () => {
  world.close()
  net.answers = { regeo: () => new Error() }
  world = open()
  await world.travel.goOrigin(false)
  expect(world.travel.departureTopAddress.value).toBe('travel.travel.tip.pickupLocation')
  net.answers = { regeo: () => named('第一') }
  await world.drag(SPOT)
  expect(title()).toBe('第一')
})

const corner = (longitude: number, latitude: number) => ({ longitude, latitude })
const area = (id: string) => ({ id, lngLatPairs: [corner(113.55, 22.18), corner(113.57, 22.18), corner(113.57, 22.19), corner(113.55, 22.19)], describeTw: '修路', describeCn: '修路', describeEn: 'Roadworks' })
const point = { id: 7, gcjLatitude: 22.186205, gcjLongitude: 113.559519, address: '正门', addressZhTw: '正門', addressEn: 'Door', guideContent: '右邊', guideTitleFileIdUrl: ['/a.png'] }
const taxis = { scope: true, reseatGps: false, address: '', adCode: '', lat: 0, lon: 0, carCount: 1, carList: [{ vehicleColor: 1, lat: 22.18, lon: 113.55 }] }
const service = { regeo: () => named('第一'), queryEmptyVehicleList: () => taxis }

describe('areas and taxis', () => {
  test('a pick-up in a forbidden area stays forbidden while the taxis fail, and is free again elsewhere', async () => {
    const elsewhere = (location: string) => () => named('皇朝', location, '820006')
    net.answers = { ...service, regeo: elsewhere('113.5599,22.1859'), Forbid_Area: () => [area('F')] }
    await world.drag(at(1))
    const { isShowForbiddenArea, goCar } = world.travel
    expect(isShowForbiddenArea.value).toBe(true)
    net.answers.queryEmptyVehicleList = () => new Error()
    await vi.advanceTimersByTimeAsync(10_000)
    expect(isShowForbiddenArea.value).toBe(true)
    await goCar()
    expect(opened).toEqual([])

    net.answers = { ...service, regeo: elsewhere('113.5799,22.1859') }
    await world.drag(at(9))
    expect(isShowForbiddenArea.value).toBe(false)
    await goCar()
    expect(opened).toHaveLength(1)
  })

  test('in a limit area the pin moves onto the nearest point, which the next page learns of', async () => {
    net.answers = { ...service, GetOnLimit_Area: () => [area('L')], sysRecommend: () => [point] }
    await world.drag(at(1))
    expect([title(), world.where()]).toEqual(['正門', { latitude: 22.186205, longitude: 113.559519 }])
    await vi.advanceTimersByTimeAsync(1000)
    expect(names()).toBe(1)
    await world.travel.goSelectSite('start')
    expect(opened).toEqual(['/pagesPublic/pages/travel/commitPoint?adCode=820003&aimType=start'])
    const { id, guideContent, areaData, tabIndex, pageFrom, kestoNoCarJumpFlag, pRoute, addressDetails } = getStorage<Record<string, never>>('pickupPointInfo')!
    expect({ id, guideContent, tabIndex, pageFrom, kestoNoCarJumpFlag }).toEqual({ id: 7, guideContent: true, tabIndex: 0, pageFrom: 'MACAO', kestoNoCarJumpFlag: 0 })
    expect([(areaData as { id: string }).id, (addressDetails as { result: { title: string } }).result.title, typeof pRoute]).toEqual(['L', '正門', 'string'])
  })

  test('the taxis refresh until a try fails or the page is covered', async () => {
    const lookUps = () => net.asked.filter((url) => url.includes('queryEmptyVehicleList')).length
    net.answers = { ...service }
    await world.drag(at(1))
    await vi.advanceTimersByTimeAsync(20_000)
    expect([lookUps(), world.travel.car.num]).toEqual([3, 1])
    net.answers.queryEmptyVehicleList = () => new Error()
    await vi.advanceTimersByTimeAsync(30_000)
    expect([lookUps(), world.travel.car.num]).toEqual([4, 1])

    net.answers.queryEmptyVehicleList = () => taxis
    await world.drag(at(2))
    world.page.hide()
    await vi.advanceTimersByTimeAsync(30_000)
    world.page.show()
    await vi.advanceTimersByTimeAsync(30_000)
    expect(lookUps()).toBe(5)
  })

  test('taxis asked for before a drag that ends where it began are asked for again', async () => {
    const { answer, come } = later()
    net.answers = { ...service, queryEmptyVehicleList: () => answer }
    await world.drag(at(1))
    world.lift()
    come({ ...taxis, reseatGps: true, lat: 1, lon: 1 })
    await flush()
    expect([world.travel.car.num, world.where()]).toEqual([undefined, at(1)])
    net.answers.queryEmptyVehicleList = () => taxis
    await world.drop(at(1))
    expect([world.travel.car.num, names()]).toEqual([1, 1])
  })

  const corrected = { ...taxis, reseatGps: true, address: '碼頭', adCode: '820003', lat: 22.19, lon: 113.56 }

  test('a better place for the pick-up moves the map there, where it gets its name', async () => {
    net.answers = { regeo: ({ url }) => (url.includes('113.56%2C') ? named('碼頭門口', '113.56,22.19') : named('大橋')), queryEmptyVehicleList: ({ query }) => (Number((query as { lon: string }).lon) === 113.56 ? taxis : corrected) }
    await world.drag(at(1))
    expect([title(), world.where()]).toEqual(['碼頭', { latitude: 22.19, longitude: 113.56 }])
    await vi.advanceTimersByTimeAsync(600)
    expect([title(), names()]).toEqual(['碼頭門口', 2])
  })

  test('what is known about the airport changes nothing about the pick-up', async () => {
    net.answers = { ...service, queryEmptyVehicleList: () => ({ ...corrected, scope: false }) }
    world.travel.store.updateConfig({ isEnableAirportCall: '1', isCloseAirport: 1 })
    void world.travel.tabbarChange(2)
    await vi.advanceTimersByTimeAsync(100)
    await flush()
    const { addressDetails, departureTopAddress, car } = world.travel
    expect([title(), addressDetails.value.result.scope, departureTopAddress.value, car.num]).toEqual(['藝術博物館', true, 'travel.travel.flight.fromText', 1])
  })
})
