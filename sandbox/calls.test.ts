import { expect, it, vi } from 'vitest'
import { requestWithCallbacks } from '@/common/api/callback'
import { apiNeeds } from '@/common/api/needs'
import { type RequestOptions, request } from '@/common/request'
import { sandbox } from './index'

// Vitest lifts this above the imports, so the API modules get the mock from the start.
vi.mock('@/common/request', () => ({
  request: vi.fn(async () => ({})),
  inBackground: (_: unknown, begin: () => unknown) => begin(),
  asFromHere: <Call>(call: Call) => call,
}))

const families = import.meta.glob<Record<string, unknown>>(
  ['../src/common/api/*.ts', '!**/*.test.ts', '!**/{call,index,md5,needs,registry}.ts'],
  {
    eager: true,
  },
)
const PREFIX = {
  tolvik_admin_url: '/prod-api',
  tolvik_url: '/tolvik-api',
  amap_url: '/amap-api',
  tencent_url: '/tencent-api',
}

/** Can be an id, a query or a body. */
const anything = new Proxy({ id: '1' }, { get: (_, name) => (name === Symbol.toPrimitive ? () => '1' : '1') })

async function sentBy(call: unknown): Promise<RequestOptions | undefined> {
  // Without the clearing, a function that sends nothing would return the request of the one before
  // it.
  vi.mocked(request).mockClear()
  if (typeof call === 'function' && call !== requestWithCallbacks) await call(anything, anything)
  return vi.mocked(request).mock.lastCall?.[0]
}

async function isKnown({ method, url, custom }: RequestOptions): Promise<boolean> {
  const path = PREFIX[(custom?.apiHostKey || 'tolvik_admin_url') as keyof typeof PREFIX] + url
  const headers = { 'content-type': 'application/json' }
  const answer = await sandbox.request(path, { method, headers, body: method === 'GET' ? undefined : '{}' })
  // Only a 404 counts as unknown. A refusal of the empty body still shows that the route exists.
  return answer.status !== 404
}

it('answers every call of the app', async () => {
  apiNeeds.isLogin = () => true
  const unknown: string[] = []
  let count = 0
  for (const call of Object.values(families).flatMap((family) => Object.values(family))) {
    const sent = await sentBy(call)
    if (!sent) continue
    count++
    if (!(await isKnown(sent))) unknown.push(`${sent.method} ${sent.url}`)
  }
  expect(unknown).toEqual([])
  // Without this, the test would also pass if the glob found no modules.
  expect(count).toBeGreaterThan(200)
})

/** Whether one path also matches another: "/order/:id" would answer "/order/payConfig" if it came first. */
const isGeneral = (path: string, other: string) => new RegExp(`^${path.replace(/:\w+\??/g, '[^/]+')}$`).test(other)

it('hides no answer behind another one', () => {
  // Paths with a wildcard are left out, as they would match nearly everything.
  const routes = sandbox.routes.filter(({ path }) => !path.includes('*'))
  const hidden = routes.filter(({ method, path }, index) =>
    routes.slice(0, index).some((earlier) => earlier.method === method && isGeneral(earlier.path, path)),
  )
  expect(hidden.map(({ method, path }) => `${method} ${path}`)).toEqual([])
})
