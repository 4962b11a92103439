import { expect, it, vi } from 'vitest'
import { drawPicture } from '@/platform/pictures'
import { saveImg } from './card'

vi.mock('@/platform/pictures')

it.each([
  { weight: 183, qualities: [0.6] },
  { weight: 300, qualities: [0.6, 0.42, 0.294] },
])('a picture of $weight KB at full quality is drawn until WeChat takes it', async ({ weight, qualities }) => {
  vi.mocked(drawPicture).mockReset()
  vi.mocked(drawPicture).mockImplementation(async (_, { quality }) => ({
    path: `at ${quality.toFixed(3)}`,
    size: weight * quality * 1024,
  }))
  expect(await saveImg('a.png')).toBe(`at ${qualities.at(-1)!.toFixed(3)}`)
  expect(vi.mocked(drawPicture).mock.calls.map(([, { quality }]) => Number(quality.toFixed(3)))).toEqual(qualities)
})

it('the logo stands in for a picture that can’t be read', async () => {
  vi.mocked(drawPicture).mockRejectedValueOnce(new Error("The picture can't be drawn"))
  expect(await saveImg('a.png')).toBe('/static/images/person/logo.png')
})
