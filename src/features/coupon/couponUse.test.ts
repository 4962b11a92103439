import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { getBaseUrl } from '@/common/env'
import { pageUrl } from '@/shell/address'
import { currentPage, navigateTo, switchTab } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { useStore } from '@/store'
import { goCouponUsePage } from './couponUse'

vi.mock('@/shell/navigation', async () => ({
  pageUrl: (await import('@/shell/address')).pageUrl,
  currentPage: vi.fn(),
  navigateTo: vi.fn(),
  redirectTo: vi.fn(),
  switchTab: vi.fn(),
}))

const moves = () =>
  Object.entries({ navigateTo, switchTab }).flatMap(([name, open]) =>
    vi.mocked(open).mock.calls.map(([target]) => `${name} ${target}`),
  )
const web = (url: string) => `navigateTo ${pageUrl('/pages/webview/webview', { url, needToken: true })}`

beforeEach(() => {
  vi.resetAllMocks()
  setActivePinia(createPinia())
})

describe('a coupon leads to where it can be used', () => {
  const charter = (page: string) => web(getBaseUrl('travel_url') + page)
  it.each([
    { business: 'CALL', move: 'navigateTo /pages/travel/macao' },
    { business: 'EXPRESS', move: 'navigateTo /pages/HkMacao/index' },
    { business: 'SALE', move: 'navigateTo /pages/life/business/purchase' },
    { business: 'SHOP', move: 'navigateTo /pagesMall/pages/product/index' },
    { business: 'KESTO', move: web('https://kesto.mo/') },
    { business: 'TRAVEL_CHARTER', sub: 'TRANSFER', move: charter('/pages/transferHome/index?appTitle=接送機') },
    { business: 'TRAVEL_CHARTER', sub: 'CROSSBORDER', move: charter('/pages/crossBorderHome/index?appTitle=跨境包車') },
    { business: 'TRAVEL_CHARTER', sub: 'CHARTER,ONEWAY', move: charter('/pages/home/index?appTitle=旅遊包車') },
    { business: 'TRAVEL_CHARTER', sub: 'ONEWAY,TRANSFER', move: `switchTab ${homePath}` },
    { business: 'LUNET', move: `switchTab ${homePath}` },
  ])('$business $sub', async ({ business, sub, move }) => {
    vi.mocked(currentPage).mockReturnValue({ path: '/pages/personal/coupon/index' } as ReturnType<typeof currentPage>)
    useStore().updateThirdAppPath({ kesteIndex: 'https://kesto.mo/' })
    await goCouponUsePage(business, sub)
    expect(moves()).toEqual([move])
  })

  it('and stays on the home tab when that is the place', async () => {
    vi.mocked(currentPage).mockReturnValue({ path: homePath } as ReturnType<typeof currentPage>)
    await goCouponUsePage('KESTO')
    expect(moves()).toEqual([])
  })
})
