import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { nextTick, watch } from 'vue'
import type { RequestOptions } from '@/common/request'
import { setLocale } from '@/locale'
import { steer } from '@/platform/standIn'
import { getStorage } from '@/platform/storage'
import { splitAddress } from '@/shell/address'
import { inPage } from '../../../tests/in-page'
import { useTravel } from './useTravel'

const SPOT = { latitude: 22.185658, longitude: 113.558631 }
/** Another place, which differs in the third decimal of its longitude. */
const at = (digit: number) => ({ latitude: SPOT.latitude, longitude: Number(`113.55${digit}`) })

type Answer = (options: RequestOptions) => unknown
const net = vi.hoisted(() => ({
  answers: {} as Record<string, Answer>,
  asked: [] as string[],
  satellites: async () => {},
}))
vi.mock('@/common/request', () => ({
  requestNeeds: {},
  inBackground: (_: unknown, begin: () => unknown) => begin(),
  asFromHere: (call: unknown) => call,
  request: vi.fn(async (options: RequestOptions) => {
    net.asked.push(options.url)
    const found = Object.entries(net.answers).find(([part]) => options.url.includes(part))
    const answer = found ? await found[1](options) : null
    if (answer instanceof Error) throw answer
    return options.url.includes('/v3/') ? answer : { code: 200, data: answer }
  }),
}))

vi.mock('@/platform/location', async (original) => {
  const { getPosition } = await original<typeof import('@/platform/location')>()
  return { getPosition: (type: 'gcj02') => net.satellites().then(() => getPosition(type)) }
})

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
  regeocode: {
    pois: [{ id: '1', name, type: '', address: '', distance: '5', location }],
    addressComponent: { adcode, city: [] },
  },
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
  let isHeld = false
  const tellEnd = (cause: 'gesture' | 'app', scale: number) =>
    travel.pin.getCenterLanLat({ type: 'end', cause, centre, scale })
  const mapView = {
    moveTo(point: typeof SPOT, scale = travel.map.scale) {
      centre = point
      isHeld = false
      void nextTick(() => tellEnd('app', scale))
    },
    centre: () => centre,
    scale: () => travel.map.scale,
    size: { width: 390, height: 600 },
  }
  travel.mapView.value = mapView
  watch(travel.isAtAirport, (isThere) =>
    mapView.moveTo(isThere ? travel.airport.value : { latitude: travel.map.lat, longitude: travel.map.lng }),
  )
  function lift() {
    isHeld = true
    travel.pin.getCenterLanLat({ type: 'begin', cause: 'gesture' })
  }
  async function drop(point: typeof SPOT, scale = travel.map.scale) {
    // A move by the app has ended the drag.
    if (!isHeld) return
    isHeld = false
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
  net.satellites = async () => {}
  steer({ os: 'ios', permissions: { location: 'authorized' }, position: SPOT })
  world = open()
  await world.travel.locating.goOrigin(false)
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
    expect([title(), world.travel.departureTopAddress.value, world.travel.map.scale, world.travel.map.moving]).toEqual([
      '藝術博物館',
      '藝術博物館',
      17,
      false,
    ])
    expect(JSON.parse(getStorage('mapAddress')!).result.title).toBe('藝術博物館')
  })

  test('speaks the language that the passenger changes to, save where a place was chosen by its name', async () => {
    net.answers.regeo = ({ url }) => named(url.includes('language=en') ? 'Museum of Art' : '藝術博物館')
    await setLocale('en')
    // The home tab asks for the phone's position at each return.
    await world.travel.locating.goOrigin(false)
    await flush()
    expect(title()).toBe('Museum of Art')
    world.travel.pin.choosePickup({ ...world.travel.pickup.value, title: 'My hotel' })
    await setLocale('zh-Hant')
    await flush()
    expect(title()).toBe('My hotel')
  })

  test('asks for no name within a few metres, and once 600 ms after the last move', async () => {
    await world.drag({ longitude: 113.558699, latitude: 22.185651 })
    expect([names(), world.travel.map.moving]).toEqual([0, false])
    await world.drag({ longitude: 113.558699, latitude: 22.185661 })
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
    ['an empty record', () => ({ info: 'OK', regeocode: null })],
    ['an empty list', () => ({ info: 'OK', regeocode: { pois: null, addressComponent: null } })],
    ['places without a name', () => ({ info: 'OK', regeocode: { pois: [null, { name: [], type: null }] } })],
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
    world.lift()
    await world.drop(at(1), 15.5)
    expect([String(world.where().longitude), names(), world.travel.map.scale]).toEqual([longitude, questions, 15.5])
  })
})

test('a chosen place stays for ten minutes; then it is the phone’s again, also before the phone is found', async () => {
  const { locating, pickup, pin } = world.travel
  const chosenAt = Date.now()
  pin.choosePickup({ ...pickup.value, title: '酒店', location: { lat: 22.19, lng: 113.54 }, phone: undefined })
  await vi.advanceTimersByTimeAsync(9 * 60_000)
  await locating.follow()
  expect(pickup.value).toMatchObject({ title: '酒店', phone: undefined })
  await vi.advanceTimersByTimeAsync(60_000)
  const { answer, come } = later()
  net.satellites = () => answer as Promise<void>
  void locating.follow()
  expect(pickup.value).toMatchObject({ title: '酒店', phone: { lat: 22.19, lng: 113.54, at: chosenAt } })
  come(undefined)
  await flush()
  expect(title()).toBe('藝術博物館')
})

test('without a known place, an airport pick-up can be booked all the same', async () => {
  world.close()
  steer({ permissions: { location: 'denied' } })
  world = open()
  const { travel } = world
  travel.store.updateConfig({
    isEnableAirportCall: '1',
    isCloseAirport: 1,
    macaoAirportLat: '22.15',
    macaoAirportLng: '113.57',
  })
  await travel.goCar()
  expect([travel.departureTopAddress.value, opened]).toEqual(['travel.travel.tip.locationWait', []])
  void travel.tabs.tabbarChange(2)
  travel.fightParam.value = { flightNo: 'NX 619 & more' } as never
  await travel.goCar()
  const query = new URLSearchParams(opened[0]!.split('?')[1])
  expect(query.get('appointment')).toBe('2')
  expect(JSON.parse(query.get('fightParam')!)).toEqual({ flightNo: 'NX 619 & more' })
  expect(JSON.parse(query.get('addressDetails')!).result.location).toEqual({ lat: 22.15, lng: 113.57 })
  await vi.advanceTimersByTimeAsync(100)
  expect(net.asked.filter((url) => url.includes('queryEmptyVehicleList'))).toHaveLength(1)
})

test('a failed first name frees the map', async () => {
  world.close()
  net.answers = { regeo: () => new Error() }
  world = open()
  await world.travel.locating.goOrigin(false)
  expect(world.travel.departureTopAddress.value).toBe('travel.travel.tip.locationWait')
  net.answers = { regeo: () => named('第一') }
  await world.drag(SPOT)
  expect(title()).toBe('第一')
})

test('a name that the network has lost comes by itself, but not to a covered page; a place without one is left alone', async () => {
  net.answers = { regeo: () => new Error() }
  await world.drag(at(1))
  world.page.hide()
  net.answers = { regeo: () => named('第二') }
  await vi.advanceTimersByTimeAsync(60_000)
  expect(world.travel.hasAddress.value).toBe(false)
  world.page.show()
  await vi.advanceTimersByTimeAsync(30_000)
  expect([title(), world.travel.hasAddress.value]).toEqual(['第二', true])

  net.answers = { regeo: () => ({ info: 'OK', regeocode: { pois: [] } }) }
  await world.drag(at(2))
  const asked = names()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(names()).toBe(asked)
})

const corner = (longitude: number, latitude: number) => ({ longitude, latitude })
const area = (id: string) => ({
  id,
  lngLatPairs: [corner(113.55, 22.18), corner(113.57, 22.18), corner(113.57, 22.19), corner(113.55, 22.19)],
  describeTw: '修路',
  describeCn: '修路',
  describeEn: 'Roadworks',
})
const point = {
  id: 7,
  gcjLatitude: 22.186205,
  gcjLongitude: 113.559519,
  address: '正门',
  addressZhTw: '正門',
  addressEn: 'Door',
  guideContent: '右邊',
  guideTitleFileIdUrl: ['/a.png'],
}
const taxis = {
  scope: true,
  reseatGps: false,
  address: '',
  adCode: '',
  lat: 0,
  lon: 0,
  carCount: 1,
  carList: [{ vehicleColor: 1, lat: 22.18, lon: 113.55 }],
}
const service = { regeo: () => named('第一'), queryEmptyVehicleList: () => taxis }

describe('areas and taxis', () => {
  const corrected = { ...taxis, reseatGps: true, address: '碼頭', adCode: '820003', lat: 22.19, lon: 113.56 }

  test('a pick-up in a forbidden area stays forbidden while the taxis fail, and is free again elsewhere', async () => {
    const elsewhere = (location: string) => () => named('皇朝', location, '820006')
    net.answers = { ...service, regeo: elsewhere('113.5599,22.1859'), Forbid_Area: () => [area('F')] }
    await world.drag(at(1))
    const { areas, goCar } = world.travel
    const { isShowForbiddenArea } = areas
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
    net.answers = {
      ...service,
      regeo: () => named('第一', '113.5599,22.1859', '820006'),
      GetOnLimit_Area: () => [area('L')],
      sysRecommend: () => [point],
    }
    await world.drag(at(1))
    expect([title(), world.where()]).toEqual(['正門', { latitude: 22.186205, longitude: 113.559519 }])
    await vi.advanceTimersByTimeAsync(1000)
    expect(names()).toBe(1)
    await world.travel.places.goSelectSite('start')
    expect(opened).toEqual([expect.stringMatching(/commitPoint\?adCode=820006&aimType=start&pRoute=%2Fpages/)])
    expect(JSON.parse(splitAddress(opened[0]!).query.ride!)).toMatchObject({
      tabIndex: 0,
      addressDetails: { result: { title: '正門', adCode: '820006' } },
      pageFrom: 'MACAO',
      kestoNoCarJumpFlag: 0,
    })
  })

  test('a silent question for the forbidden areas is asked anew with the next taxis', async () => {
    const silence = later().answer
    net.answers = { ...service, regeo: () => named('皇朝', '113.5599,22.1859', '820006'), Forbid_Area: () => silence }
    await world.drag(at(1))
    net.answers.Forbid_Area = () => [area('F')]
    await vi.advanceTimersByTimeAsync(10_000)
    expect(world.travel.areas.isShowForbiddenArea.value).toBe(true)
  })

  test('the area check ends while the pin has no name, and without an answer', async () => {
    const ends: boolean[] = []
    const { addressDetails, areas } = world.travel
    world.lift()
    void areas.queryAreaCar().then((isRead) => ends.push(isRead))
    await flush()
    net.answers = { Forbid_Area: () => later().answer }
    addressDetails.value = { result: { ...addressDetails.value.result, adCode: '820008' } }
    void areas.queryAreaCar().then((isRead) => ends.push(isRead))
    await vi.advanceTimersByTimeAsync(10_000)
    expect(ends).toEqual([true, false])
  })

  test('a point that is chosen from the list stays the pick-up, and the list stays as it was', async () => {
    const side = { ...point, id: 8, addressZhTw: '側門', gcjLongitude: 113.561 }
    net.answers = {
      ...service,
      regeo: () => named('第一', '113.5599,22.1859', '820006'),
      GetOnLimit_Area: () => [area('L')],
      sysRecommend: () => [side, point],
    }
    await world.drag(at(1))
    const { changeLocation, recommendPickupPoints: list, recommendPickUpPointData: underPin } = world.travel.areas
    changeLocation({ ...list.value[1]!, adCode: '820006' })
    await vi.advanceTimersByTimeAsync(10_000)
    expect([title(), underPin.value?.id, list.value.map(({ id }) => id)]).toEqual(['側門', 8, [7, 8]])
  })

  test('the taxis refresh until a try fails or the page is covered, and go on when it shows again', async () => {
    const lookUps = () => net.asked.filter((url) => url.includes('queryEmptyVehicleList')).length
    net.answers = { ...service }
    await world.drag(at(1))
    await vi.advanceTimersByTimeAsync(20_000)
    expect([lookUps(), world.travel.taxis.car.num]).toEqual([3, 1])
    net.answers.queryEmptyVehicleList = () => new Error()
    await vi.advanceTimersByTimeAsync(30_000)
    expect([lookUps(), world.travel.taxis.car.num]).toEqual([4, 1])

    net.answers.queryEmptyVehicleList = () => taxis
    await world.drag(at(2))
    world.page.hide()
    await vi.advanceTimersByTimeAsync(30_000)
    expect(lookUps()).toBe(5)
    world.page.show()
    await vi.advanceTimersByTimeAsync(10_000)
    expect(lookUps()).toBe(7)
  })

  test('an answer that comes while the finger holds the pin waits for it to be put back', async () => {
    const { answer, come } = later()
    net.answers = { ...service, queryEmptyVehicleList: () => answer }
    await world.drag(at(1))
    world.lift()
    come(corrected)
    await flush()
    expect([world.travel.taxis.car.num, world.where()]).toEqual([undefined, at(1)])
    await world.drop(at(1))
    expect([world.travel.taxis.car.num, world.where().longitude]).toEqual([1, 113.56])
  })

  test('a better place for the pick-up moves the map there, where it gets its name', async () => {
    const { answer, come } = later()
    net.answers = {
      regeo: ({ url }) => (url.includes('113.56%2C') ? answer : named('大橋')),
      queryEmptyVehicleList: ({ query }) => (Number((query as { lon: string }).lon) === 113.56 ? taxis : corrected),
    }
    await world.drag(at(1))
    expect([world.travel.departureTopAddress.value, world.where()]).toEqual([
      '碼頭',
      { latitude: 22.19, longitude: 113.56 },
    ])
    come(named('Pier', '113.56,22.19'))
    await vi.advanceTimersByTimeAsync(600)
    expect([title(), names()]).toEqual(['Pier', 2])
  })

  test('the airport has its own tab: nothing there changes the pick-up, to which the map comes back', async () => {
    net.answers = { ...service, queryEmptyVehicleList: () => ({ ...corrected, scope: false }) }
    const { addressDetails, departureTopAddress, store, tabs } = world.travel
    store.updateConfig({ isEnableAirportCall: '1', isCloseAirport: 1 })
    void tabs.tabbarChange(2)
    await vi.advanceTimersByTimeAsync(100)
    expect([departureTopAddress.value, world.travel.taxis.car.num, world.where().latitude]).toEqual([
      'travel.travel.flight.fromText',
      1,
      22.154646,
    ])
    await world.drag(at(1))
    await world.travel.locating.goOrigin(false)
    expect([title(), addressDetails.value.result.scope, names(), world.where()]).toEqual(['藝術博物館', true, 0, at(1)])
    void tabs.tabbarChange(0)
    await flush()
    expect([departureTopAddress.value, world.where()]).toEqual([
      '藝術博物館',
      { latitude: 22.1859, longitude: 113.5599 },
    ])
  })
})

/** The same number gives the same walk. */
function chances(seed: number) {
  let state = seed
  const chance = () => (state = (state * 48_271) % 2_147_483_647) / 2_147_483_647
  const pick = <Value>(values: readonly Value[]) => values[Math.floor(chance() * values.length)]!
  return { chance, pick }
}

describe('on a slow network, whatever the passenger does', () => {
  const digitOf = (longitude: number | string) => String(longitude).slice(0, 7).at(-1)
  const onDoor = { ...point, gcjLongitude: 113.5575, gcjLatitude: 22.186 }
  /** An area where taxis stop only at the door. */
  const narrow = {
    ...area('L'),
    lngLatPairs: [corner(113.557, 22.18), corner(113.558, 22.18), corner(113.558, 22.19), corner(113.557, 22.19)],
  }
  const places = {
    getConfig: () => ({ isEnableAirportCall: '1', isCloseAirport: 1 }),
    regeo: ({ url }: RequestOptions) => {
      const digit = digitOf(/location=([\d.]+)/.exec(url)![1]!)
      return named(`@${digit}`, `113.55${digit}2,22.1857`, '820006')
    },
    queryEmptyVehicleList: ({ query }: RequestOptions) => {
      const isOnBridge = digitOf((query as { lon: number }).lon) === '3'
      return isOnBridge
        ? { ...taxis, reseatGps: true, address: '@4', adCode: '820006', lat: 22.1857, lon: 113.5542 }
        : taxis
    },
    GetOnLimit_Area: () => [narrow],
    sysRecommend: ({ query }: RequestOptions) => ((query as { areaId: string }).areaId ? [onDoor] : []),
  }

  test.each(Array.from({ length: 100 }, (_, seed) => seed + 1))(
    'pin, panel and booking name the same place (walk %i)',
    async (seed) => {
      const { chance, pick } = chances(seed)
      const losses = seed % 2 ? 0 : 0.2
      const wait = () => new Promise<void>((resolve) => setTimeout(resolve, chance() * 3000))
      const late = (answer: Answer) => async (options: RequestOptions) => {
        await wait()
        return chance() < losses ? new Error('lost') : answer(options)
      }
      net.answers = Object.fromEntries(Object.entries(places).map(([part, answer]) => [part, late(answer)]))
      net.satellites = wait
      world.close()
      world = open()
      const { travel, page, lift, drop, where } = world
      void travel.locating.goOrigin(false)
      travel.fightParam.value = { flightNo: 'NX 619' } as never
      const chosen = {
        title: '@2',
        address: '@2',
        adCode: '820006',
        scope: true,
        location: { lat: 22.1857, lng: 113.5522 },
      }

      const acts = {
        lift,
        drop: () => drop(at(pick([0, 1, 3, 5, 7, 9]))),
        tab: () => travel.tabs.tabbarChange(pick([0, 1, 2])),
        locate: () => travel.locating.clickOrigin(),
        leave: () => page.hide(),
        return: () => page.show(),
        choose() {
          travel.addressDetails.value = { result: chosen }
          return travel.places.handleSetStartPoint()
        },
      }
      for (let step = 0; step < 30; step++) {
        void acts[pick(['lift', 'drop', 'drop', 'tab', 'locate', 'leave', 'return', 'choose'] as const)]()
        await vi.advanceTimersByTimeAsync(chance() * pick([200, 3000]))
        opened.length = 0
        const shown = travel.departureBottomAddress.value
        await travel.goCar()
        if (!opened[0]) continue
        const { result } = JSON.parse(new URLSearchParams(opened[0].split('?')[1]).get('addressDetails')!)
        const under = where().longitude === onDoor.gcjLongitude ? '正門' : `@${digitOf(where().longitude)}`
        expect([result.title, travel.isAtAirport.value ? result.title : under]).toEqual([shown, shown])
      }
      void acts[pick(['lift', 'drop'] as const)]()
      void travel.tabs.tabbarChange(2)
      await vi.advanceTimersByTimeAsync(200)
      void travel.tabs.tabbarChange(0)
      await vi.advanceTimersByTimeAsync(20_000)
      if (!losses) expect(travel.hasAddress.value).toBe(true)
      void acts.locate()
      await vi.advanceTimersByTimeAsync(chance() * 1000)
      void acts.choose()
      await vi.advanceTimersByTimeAsync(20_000)
      expect(travel.departureTopAddress.value).toBe('@2')
    },
  )
})
