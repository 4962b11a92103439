// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'
import { expect, it } from 'vitest'
import { faultsOf, type Settings } from './settings'

const listed = parseEnv(readFileSync('.env', 'utf8')) as Settings
const least = {
  VITE_TOLVIK_ADMIN_URL: 'https://api.quvano.test/prod-api',
  VITE_TOLVIK_H5_URL: 'https://m.quvano.test',
  VITE_TOLVIK_DOC_URL: 'https://doc.quvano.test',
  VITE_AMAP_URL: 'https://amap.test',
  VITE_TENCENT_URL: 'https://tencent.test',
  VITE_KESTO_URL: 'https://kesto.test',
  VITE_TRAVEL_URL: 'https://travel.quvano.test',
  VITE_MEMBER_URL: 'https://member.quvano.test',
  VITE_MAP_TILES: 'https://{s}.tiles.test/{z}/{x}/{y}.png?size=1,2',
}

it.each([
  ['VITE_PUSH_URL', '', undefined],
  ['VITE_KESTO_URL', 'https://sandbox.kesto.test', undefined],
  ['VITE_PARTNER_ORIGINS', 'https://a.test, https://localhost.test', undefined],
  ['VITE_PARTNER_ORIGINS', 'https://a.test http://partner.localhost', "is still the sandbox's"],
  ['VITE_PARTNER_ORIGINS', 'https://a.test,https://partner.localhost:5173', "is still the sandbox's"],
  ['VITE_DRIVER_HOST_ORIGIN', 'https://127.0.0.1', "is still the sandbox's"],
  ['VITE_TOLVIK_ADMIN_URL', '/prod-api', "is still the sandbox's"],
  ['VITE_MAP_LBS_KEY', 'sandbox-lbs-default', "is still the sandbox's"],
  ['VITE_TOLVIK_ADMIN_URL', 'http://api.quvano.test', 'is no https address'],
  ['VITE_TOLVIK_ADMIN_URL', 'api.quvano.test', 'is no https address'],
  ['VITE_TOLVIK_ADMIN_URL', ' ', 'is empty'],
  ['VITE_MEMBER_URL', '', 'is empty'],
  ['VITE_MAP_TILES', 'https://tiles.test/{z}/{x}.png', 'lacks {y}'],
  ['VITE_MAP_TILES', 'https://tiles.test/{z}/{x}/{-y}.png', undefined],
  ['VITE_AMAP_ROUTE_URL', 'https://amap.test/?to={lng},{name}', 'lacks {lat}'],
  ['VITE_MEMBER_URL', 'https://operator.localhost.', "is still the sandbox's"],
  ['VITE_PUSH_URL', 'https://0.0.0.0:5173/sandbox/push', "is still the sandbox's"],
  ['VITE_HOTLINE', '0000 0000', "is still the sandbox's"],
  ['VITE_HOTLINE', '+853 6000 0000', undefined],
  ['VITE_DEVELOPER_PAGES', '[{"url": "http://operator.localhost/a"}]', "is still the sandbox's"],
  ['VITE_DRIVER_HOST_ORIGIN', 'https://driver.test/', 'must name the bare origin, https://driver.test'],
  ['VITE_DRIVER_HOST_ORIGIN', 'https://a.test/ https://b.test', 'is no https address'],
  ['VITE_TOLVIK_ADMIN_URL', 'https://api.quvano.test/prod-api/', 'must end without a slash'],
  ['VITE_MAP_DATUM', 'WGS84', 'is neither'],
])('%s=%s: %s', (name, value, fault) => {
  expect(faultsOf({ ...least, [name]: value })).toEqual(fault ? [expect.stringContaining(`${name} ${fault}`)] : [])
})

it('lets no host, key or origin of the sandbox pass', () => {
  const refused = faultsOf(listed).map((line) => line.split(' ')[0])
  const passed = Object.keys(listed).filter((name) => !refused.includes(name))
  expect(passed.filter((name) => /URL|ORIGIN|KEY|TILES|_ID/.test(name) && !/(DOWNLOAD|ROUTE)_URL$/.test(name))).toEqual(
    [],
  )
})

it('.env lists every setting that is read, and no other', () => {
  const code = ['src', 'build/phones'].flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((file) => /(?<!\.test|\.d)\.(ts|vue)$/.test(file))
      .map((file) => readFileSync(`${folder}/${file}`, 'utf8')),
  )
  expect([...new Set(code.join().match(/VITE_\w+/g))].sort()).toEqual(Object.keys(listed).sort())
})
