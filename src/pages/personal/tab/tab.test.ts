import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { IntegralAccount, MembershipBenefit } from '@/common/api/customer'
import type { FunctionPageConfig } from '@/common/api/partner'
import { useUpperParts } from '@/common/loading/useUpperParts'
import { request } from '@/common/request'
import { loadTexts, setLocale } from '@/locale'
import { setStorage } from '@/platform/storage'
import { useStore } from '@/store'
import { inPage } from '../../../../tests/in-page'
import { initIntegral, levelOf } from './membership'
import { functionEntries, joinUsEntry } from './menus'
import { useOffering } from './useOffering'
import { usePassenger } from './usePassenger'

vi.mock('@/common/request', () => ({ request: vi.fn(), inBackground: (_: unknown, call: () => unknown) => call() }))

const level = (fields: Partial<IntegralAccount>) => levelOf({ ...initIntegral, ...fields })

beforeEach(async () => {
  await setLocale('zh-Hant')
  await loadTexts('start')
})
afterEach(() => vi.unstubAllEnvs())

it.each([
  [45, 100, '45.00'],
  [1, 3, '33.33'],
  [900, 0, 80],
])('growth %s of %s fills the bar to %s', (growthValue, nextGrowthValue, progress) =>
  expect(level({ growthValue, nextGrowthValue, diffGrowthValue: 80 }).progress).toBe(progress),
)

it.each<[string, Partial<MembershipBenefit>, string]>([
  ['zh-Hant', { benefitsNameZh: '一二三四五六七' }, '一二三四五六七'],
  ['zh-Hans', { benefitsName: '一二三四五六七八', benefitsNameZh: '繁' }, '一二三四五六七...'],
  ['en', { benefitsNameEn: 'one two three four' }, 'one two three four'],
  ['en', { benefitsNameEn: 'one two three four five' }, 'one two three four...'],
  ['en', { benefitsNameZh: '生日禮券' }, '生日禮券'],
  ['en', {}, ''],
])('in %s the benefit %o is named "%s"', async (language, benefit, name) => {
  await setLocale(language)
  expect(level({ membershipBenefits: [benefit as MembershipBenefit] }).benefits[0]!.name).toBe(name)
})

it.each([
  [{ roleType: '2', phone: '66000009' }, ['商家店鋪']],
  [{ roleType: 3, phone: '' }, []],
  [{ roleType: 1, phone: '66000002' }, ['商家店鋪', 'h5测试', 'Staging', '地图功能测试']],
])('%o has the further entries %o', (user, labels) => {
  vi.stubEnv('VITE_DEVELOPER_PHONES', '66000001 66000002 ')
  vi.stubEnv('VITE_DEVELOPER_PAGES', '[{"label": "Staging", "url": "https://example.test"}]')
  expect(
    functionEntries(user)
      .map(({ label }) => label)
      .slice(4),
  ).toEqual(labels)
})

it('an entry for which the operator has set no address can be tapped', () => {
  expect(() => joinUsEntry({ linkUrl: null } as FunctionPageConfig).open()).not.toThrow()
})

describe('loading', () => {
  const settle = () => new Promise((resolve) => setTimeout(resolve))
  const RULES = ['membershipBasicConfig/info', 'pointsBasicConfig/info']
  const ONCE = ['advert/list', 'sysAppFunctionCategory/getByCategory', 'functionPageConfig/list']
  const SWITCH = 'config/configKey/app.isShow.package'
  const refused = () => Promise.reject({ code: 500 })
  let answers: Record<string, () => Promise<object>>
  let asked: string[]

  beforeEach(() => {
    setStorage('token', 'first')
    setActivePinia(createPinia())
    answers = Object.fromEntries(RULES.map((path) => [path, async () => ({ code: 200, data: { id: 1 } })]))
    asked = []
    vi.mocked(request).mockImplementation((async ({ url }: { url: string }) => {
      const path = url.slice('/app/'.length).split('?')[0]!
      asked.push(path)
      return answers[path]?.() ?? { code: 200, data: null, rows: null }
    }) as never)
  })

  async function showAgain(page: ReturnType<typeof inPage>['page']) {
    await settle()
    asked = []
    page.hide()
    page.show()
    await settle()
    return asked.toSorted()
  }

  it('asks for adverts and menu once a sign-in, for the rules once, and again for what has failed', async () => {
    setStorage('mine_joinUsList', JSON.stringify([{ showNameZhHant: '成為司機' }]))
    answers['functionPageConfig/list'] = refused
    const { page, result } = inPage(() => useOffering(useUpperParts()))
    expect(asked.toSorted()).toEqual([...ONCE, ...RULES, SWITCH].toSorted())
    expect(await showAgain(page)).toEqual([SWITCH, 'functionPageConfig/list'])
    expect(result.joinUs.value.entries).toMatchObject([{ label: '成為司機' }])

    useStore().signOut()
    expect(await showAgain(page)).toEqual([SWITCH])
    expect(result.joinUs.value.entries).toEqual([])
    useStore().updateLogin(true)
    expect(await showAgain(page)).toEqual([...ONCE, SWITCH].toSorted())
  })

  it('keeps what was shown through a failure, and nothing of it for the next passenger', async () => {
    const [COUNT, POINTS] = ['sysCustomerCoupon/usableCount', 'customerAccount/info']
    answers[COUNT] = async () => ({ code: 200, data: 12 })
    answers[POINTS] = async () => ({ code: 200, data: { points: 1280 } })
    const { page, result } = inPage(() => usePassenger(useUpperParts()))
    const shown = () => [result.totalCoupon.value, result.userIntegral.value?.points]
    let answerLate = () => {}
    answers[COUNT] = refused
    answers[POINTS] = () => new Promise((resolve) => (answerLate = () => resolve({ data: { points: 1300 } })))
    await showAgain(page)
    expect(shown()).toEqual([12, 1280])

    useStore().signOut()
    useStore().updateLogin(true)
    answerLate()
    await settle()
    expect(shown()).toEqual([undefined, undefined])
  })
})
