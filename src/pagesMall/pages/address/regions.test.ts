import { beforeEach, describe, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { clearStorage, getStorage, setStorage } from '@/platform/storage'
import { country } from '../../../../sandbox/mall/regions'
import { codesOf, entriesOf, getCityList, indexesOf, regionOf } from './regions'

vi.mock('@/common/request', () => ({ request: vi.fn() }))

const provinces = country.children!
const entries = entriesOf(provinces)

describe('the tree', () => {
  const [NOW, WEEK] = [1_800_000_000_000, 604_800_000]
  const OLD = [{ adminCode: '1' }]

  beforeEach(() => {
    clearStorage()
    vi.setSystemTime(NOW)
    vi.mocked(request).mockResolvedValue({ rows: [{ adminCode: '1' }, { ...country, adminCode: 86 }] })
  })

  it.each([
    ['a moment short of a week old', NOW - WEEK + 1, '1'],
    ['without a time', undefined, '1'],
    ['a week old', NOW - WEEK, '820000'],
  ])('%s', async (_, time, firstCode) => {
    setStorage('quvanoCityTree', { time, list: OLD })
    expect((await getCityList())[0]!.adminCode).toBe(firstCode)
  })

  it('is kept with a list below each province and city, and none below a county', async () => {
    const [macau, hongKong] = await getCityList()
    expect([hongKong!.children, macau!.children![2]!.children]).toEqual([[], []])
    expect(macau!.children![0]!.children![0]).not.toHaveProperty('children')
    expect(getStorage('quvanoCityTree')).toMatchObject({ time: NOW, list: { length: provinces.length } })
  })

  it('is not kept when the answer lacks it', async () => {
    vi.mocked(request).mockResolvedValue({ rows: null })
    expect(await getCityList()).toEqual([])
    expect(getStorage('quvanoCityTree')).toBeUndefined()
  })
})

it.each([
  ['no region', [], [0, 0, 0]],
  ['a whole region', ['440000', '440100', '440106'], [2, 1, 3]],
  ['a province without cities', ['810000', '', ''], [1, 0, 0]],
  ['a county that has gone', ['440000', '440100', '449999'], [2, 1, 0]],
  ['a city that has gone', ['440000', '449900', '440403'], [2, 0, 0]],
  ['a province that has gone', ['990000', '820200', '820007'], [0, 0, 0]],
])('opens on %s', (_, codes, indexes) => expect(indexesOf(entries, codes)).toEqual(indexes))

it('leaves the levels empty that show a dash', () => {
  const city = entries[1]!.children![0]!
  expect(city.adminFullname).toBe('-')
  expect(Object.values(regionOf([entries[1]!, city, city.children![0]!])).join()).toBe('810000,香港特別行政區,,,,')
})

it.each([
  [['廣東省', '珠海市', '斗門區'], '440000,440400,440403'],
  [['廣東省', '澳門半島', '香洲區'], '440000,,'],
  [['火星', '珠海市', ''], ',,'],
])('finds the codes of %j', ([provinceName, cityName, countyName], codes) =>
  expect(Object.values(codesOf(provinces, { provinceName, cityName, countyName })).join()).toBe(codes),
)
