import { expect, test, vi } from 'vitest'

const pier = { latitude: 22.185658, longitude: 113.558631 }

test.each([
  ['gcj02', 0],
  ['wgs84', 0.005],
])('on a base map in %s a point lies where its streets are drawn', async (datum, east) => {
  vi.stubEnv('VITE_MAP_DATUM', datum)
  vi.resetModules()
  const { fromBaseMap, toBaseMap } = await import('./datum')
  const drawn = toBaseMap(pier)
  expect(pier.longitude - drawn.longitude).toBeCloseTo(east, 3)
  expect(fromBaseMap(drawn).longitude).toBeCloseTo(pier.longitude, 5)
  expect(fromBaseMap(drawn).latitude).toBeCloseTo(pier.latitude, 5)
  vi.unstubAllEnvs()
})
