/*
 * Checks which origins count as trusted, which pages may be shown, and what a page is told as a
 * result. `start` sets up the settings, the faked back end and storage, and then loads fresh
 * modules, so no test inherits the origins that another has learned. The later tests join
 * `isTrusted`, a context and `addContext` and compare the finished address.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { request } from '@/common/request'

vi.mock('@/common/request', () => ({ request: vi.fn() }))

/** The settings are read when the module is first used. */
async function start({ lines = [] as object[], stored = {} } = {}) {
  // Without this, the modules would keep the settings and business lines of an earlier test.
  vi.resetModules()
  vi.stubEnv('VITE_TOLVIK_ADMIN_URL', 'https://api.quvano.test/prod-api')
  vi.stubEnv('VITE_TENCENT_URL', 'https://maps.other.test/ws')
  // The entries are separated once by a comma and a space, once by a space alone, and both must
  // work. The last one repeats the operator's own host, which the test of `isOfPartner` needs.
  vi.stubEnv('VITE_PARTNER_ORIGINS', 'https://m.partner.test, https://shop.partner.test:8443 https://api.quvano.test')
  // `lines` is handed out as the same array each time, so a test can add to it later and the next
  // answer contains the addition.
  vi.mocked(request).mockImplementation(async ({ url }) => ({
    code: 200,
    data: url.includes('BusinessConfig') ? lines : {},
  }))
  setActivePinia(createPinia())
  // Imported only after the reset, so that it is the same instance of storage that the modules
  // loaded below read.
  const { setStorage } = await import('@/platform/storage')
  for (const [key, value] of Object.entries(stored)) setStorage(key as 'token', value)
  // Comes last, since settings and storage must be ready when these modules load.
  return { ...(await import('../trust/trust')), ...(await import('./context')), ...(await import('./address')) }
}

beforeEach(() => {
  vi.resetAllMocks()
  // Vitest runs a function returned from `beforeEach` as the clean-up after the test.
  return () => vi.unstubAllEnvs()
})

describe('only whole origins are trusted', () => {
  // Port 443 is the default of https and so the same origin as no port. In front of "@" stands a
  // user name, so the host there is evil.test; a backslash is read like "/", which again leaves
  // evil.test as the host. For the `blob:` address, `URL` reports the partner's origin, so
  // comparing origins alone wouldn't be enough. "null" is what browsers report for a page without
  // an origin of its own.
  it.each([
    ['https://m.partner.test/#/orders', true],
    ['https://M.PARTNER.test:443/', true],
    ['https://shop.partner.test:8443/x', true],
    ['https://api.quvano.test/app/other', true],
    ['http://m.partner.test/', false],
    ['https://m.partner.test:444/', false],
    ['https://shop.partner.test/', false],
    ['https://m.partner.test.evil.test/', false],
    ['https://evil.test/?x=https://m.partner.test/', false],
    ['https://m.partner.test@evil.test/', false],
    ['https://evil.test\\@m.partner.test/', false],
    ['https://evil.test/app/life/zorb/zorbPage', false],
    ['https://maps.other.test/ws', false],
    ['blob:https://m.partner.test/1', false],
    ['javascript:location="https://m.partner.test"', false],
    ['m.partner.test', false],
    ['null', false],
    ['', false],
  ])('%s: %s', async (address, isTrusted) => {
    expect((await start()).isTrusted(address)).toBe(isTrusted)
  })
})

it('a partner’s pages are another company’s, unless the operator has pages on their host', async () => {
  const { isOfPartner } = await start()
  // The second address is in the partners' list too, but the operator's own setting has the same
  // host, and that decides.
  const addresses = ['https://m.partner.test/#/orders', 'https://api.quvano.test/app/other', 'https://evil.test/']
  expect(addresses.map(isOfPartner)).toEqual([true, false, false])
})

it('business lines are trusted once the back end has named them, and asked for again after a failure', async () => {
  // A path within the app and an empty link are mixed in, and neither may keep the third link from
  // being read.
  const { comesToTrust, isTrusted } = await start({
    lines: [{ indexLink: '/pages/HkMacao/index', orderDetailUrl: '', historyLink: 'https://kesto.test/orders' }],
  })
  const lost = { errMsg: 'request:fail' }
  // Two failures are queued, and the first question must use up both. The second then reaches the
  // faked back end of `start`.
  vi.mocked(request).mockRejectedValueOnce(lost).mockRejectedValueOnce(lost)
  expect(await comesToTrust('https://kesto.test/')).toBe(false)
  expect(await comesToTrust('https://kesto.test/')).toBe(true)
  // What `comesToTrust` has learned must also hold for `isTrusted`, which answers at once.
  expect(isTrusted('https://kesto.test')).toBe(true)
  expect(isTrusted(location.origin)).toBe(true)
  expect(await comesToTrust('https://evil.test/')).toBe(false)
})

it('each list counts by itself, and a sign-in brings the members’ lines', async () => {
  const lines: object[] = [{ indexLink: 'https://kesto.test/', orderDetailUrl: null }]
  const { comesToTrust } = await start({ lines })
  // The first request never ends, and the line from the other list must count all the same.
  vi.mocked(request).mockReturnValueOnce(new Promise(() => {}))
  expect(await comesToTrust('https://kesto.test/')).toBe(true)
  expect(await comesToTrust('https://members.test/')).toBe(false)
  // The faked back end gives out this very array, so its next answer names the new line.
  lines.push({ indexLink: 'https://members.test/' })
  const { setStorage } = await import('@/platform/storage')
  // The new token stands for the sign-in, after which the lists have to be asked for again.
  setStorage('token', 'T1')
  expect(await comesToTrust('https://members.test/')).toBe(true)
})

it('the app itself never stands in its own frame', async () => {
  const { isShowable } = await start()
  // The app's own origin is trusted, yet it may not be shown, while evil.test may. Being shown and
  // being trusted are separate questions.
  expect(
    [`${location.origin}/#/pages/personal/index`, 'javascript:alert(1)', 'data:text/html,x', 'https://evil.test/'].map(
      isShowable,
    ),
  ).toEqual([false, false, false, true])
})

describe('what a page is told', () => {
  const ORDERS = 'https://m.partner.test/#/orders?isHash=finally&type=2'
  // `mapAddress` is JSON text inside the stored value, because `storedSite` parses it itself.
  const stored = {
    token: 'T1',
    userInfo: { id: 7, phoneAreaCode: '00853', phone: '66123456' },
    mapAddress: JSON.stringify({ result: { adCode: '820004', location: { lat: '22.19', lng: '113.54' } } }),
  }
  beforeEach(() => {
    // A fixed clock makes the `timestamp` in the expected addresses predictable.
    vi.useFakeTimers({ now: 1700000000000 })
    return () => void vi.useRealTimers()
  })

  // By default the pick-up is empty, so `adminCode` and `location` are left out.
  async function at(address: string, { kind = 'pageContext' as 'pageContext' | 'tabContext', mapAddress = '' } = {}) {
    const { addContext, isTrusted, ...contexts } = await start({ stored: { ...stored, mapAddress } })
    return addContext(address, contexts[kind](address, true), isTrusted(address))
  }

  it('by a partner’s address with its route last', async () => {
    // The route's query moves in front of "#", the context follows it, and only `externalUserId`
    // stands behind the route.
    expect(await at(ORDERS)).toBe(
      'https://m.partner.test/?isHash=finally&type=2&channelId=quvano&lang=zh-Hant&language=zh-Hant&token=T1&sourceType=1&entApp=quvano&userId=7&uPCode=00853&uPhone=66123456&timestamp=1700000000000&appVersion=5.1.0#/orders?externalUserId=7',
    )
  })

  it('by the back end’s own page, which takes the sign-in under another name', async () => {
    // On the web-view page `Authorization` takes the place of `token`; in a tab such a page gets
    // both.
    expect(await at('https://api.quvano.test/prod-api/x')).toMatch(/&Authorization=T1&sourceType=1&entApp/)
    expect(await at('https://api.quvano.test/prod-api/x', { kind: 'tabContext' })).toMatch(
      /&isOrder=1&token=T1&Authorization=T1&sourceType=1&userId=7/,
    )
    // "prod-apis" merely begins like the back end's path, so the page counts as an ordinary
    // trusted one and gets `token`.
    expect(await at('https://api.quvano.test/prod-apis/x')).toMatch(/&token=T1&/)
    expect(await at('https://m.partner.test/app/life/zorb/zorbPage')).toMatch(/&Authorization=T1&/)
  })

  it('by the pick-up that the map pages keep', async () => {
    const { mapAddress } = stored
    // The longitude comes first, although the stored pick-up names the latitude first.
    expect(await at('https://m.partner.test/', { mapAddress })).toContain('&adminCode=820004&location=113.54,22.19&')
    // The path alone earns nothing: on an untrusted origin the token, the pick-up and the
    // passenger's details are all filtered out, and only general parameters remain.
    expect(await at('https://evil.test/app/life/zorb/zorbPage', { mapAddress })).toBe(
      'https://evil.test/app/life/zorb/zorbPage?channelId=quvano&lang=zh-Hant&language=zh-Hant&sourceType=1&entApp=quvano&timestamp=1700000000000&appVersion=5.1.0',
    )
  })
})
