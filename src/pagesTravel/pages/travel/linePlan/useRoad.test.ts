import { beforeEach, expect, test, vi } from 'vitest'
import { computed, ref, shallowRef } from 'vue'
import { getEstimatedAmount } from '@/common/api/fare'
import { mapDriver } from '@/common/api/map'
import { noSite } from '@/features/travel/records'
import { inPage } from '../../../../../tests/in-page'
import { useRoad } from './useRoad'

vi.mock('@/common/api/fare')
vi.mock('@/common/api/map')
vi.mock('@/common/phone/location', () => ({ getAppLocation: () => new Promise(() => {}) }))

type Question = { answer: (answer: never) => void; fail: (failure: object) => void }
let roads: Question[]
let fares: Question[]
const waitIn = (list: Question[]) => () => new Promise<never>((answer, fail) => list.push({ answer, fail }))
const settled = () => new Promise((resolve) => setTimeout(resolve))
const site = (lat: number) => ({ ...noSite(), title: `At ${lat}`, location: { lat, lng: 113.55 } })

function answerRoad(index: number, distance: string) {
  roads[index]!.answer({ route: { paths: [{ distance, duration: '60' }] } } as never)
  return settled()
}

function answerFare(index: number, minAmount: number) {
  fares[index]!.answer({ data: { minAmount, maxAmount: minAmount + 9 } } as never)
  return settled()
}

function open(isOn = true) {
  const [end, isEstimated] = [shallowRef(site(22.1)), ref(isOn)]
  const places = { pickup: computed(() => site(22.2)), dropOff: computed(() => end.value) }
  const { result, page } = inPage(() => useRoad(places, () => isEstimated.value))
  const { planData, estimateData } = result
  async function comeBack() {
    page.hide()
    await settled()
    page.show()
    await settled()
  }
  return { end, isEstimated, comeBack, shown: () => [planData.value?.distanceNum, estimateData.value?.minAmount] }
}

beforeEach(() => {
  vi.mocked(mapDriver).mockImplementation(waitIn((roads = [])))
  vi.mocked(getEstimatedAmount).mockImplementation(waitIn((fares = [])))
})

test('road and fare go the moment a place changes, and stay away when the new ones fail', async () => {
  const { end, shown } = open()
  await answerRoad(0, '3249')
  await answerFare(0, 37)
  expect(shown()).toEqual(['3249', 37])
  end.value = site(22.15)
  expect(shown()).toEqual([undefined, undefined])
  roads[1]!.fail({})
  await settled()
  expect([shown(), fares.length]).toEqual([[undefined, undefined], 1])
})

test('a road and a fare that were lost are asked for again when the page shows, and only then', async () => {
  const { comeBack, shown } = open()
  await comeBack()
  roads[0]!.fail({})
  await settled()
  await comeBack()
  await answerRoad(1, '3249')
  fares[0]!.fail({})
  await settled()
  await comeBack()
  await answerFare(1, 37)
  await comeBack()
  expect([shown(), roads.length, fares.length]).toEqual([['3249', 37], 2, 2])
})

test('late answers for earlier places change nothing', async () => {
  const { end, shown } = open()
  await answerRoad(0, '1000')
  end.value = site(22.15)
  end.value = site(22.16)
  await answerFare(0, 21)
  expect(shown()).toEqual([undefined, undefined])
  await answerRoad(2, '3000')
  await answerRoad(1, '2000')
  await answerFare(1, 35)
  expect([shown(), fares.length]).toEqual([['3000', 35], 2])
})

test('a configuration that comes after the road still brings the fare', async () => {
  const { isEstimated, shown } = open(false)
  await answerRoad(0, '3249')
  expect(fares).toEqual([])
  isEstimated.value = true
  await answerFare(0, 37)
  expect(shown()).toEqual(['3249', 37])
})
