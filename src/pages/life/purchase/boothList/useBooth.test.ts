import { expect, test, vi } from 'vitest'
import { getBoothDetail } from '@/common/api/deals'
import { useUpperParts } from '@/common/loading/useUpperParts'
import { openShareSheet } from '@/common/phone/shareSheet'
import { inPage } from '../../../../../tests/in-page'
import { useBooth } from './useBooth'

vi.mock('@/common/api/deals', () => ({ getBoothDetail: vi.fn() }))
vi.mock('@/common/phone/shareSheet', () => ({ openShareSheet: vi.fn() }))
vi.mock('@/platform/pictures', () => ({ drawPicture: async (url: string) => ({ path: `small ${url}`, size: 1 }) }))

const LOGO = '/static/images/person/logo.png'

test.each<[string, object | null, string, string]>([
  [
    'its own words and picture',
    { boothName: 'Tea', boothShareContent: 'Half price', boothShareFileIdUrl: ['a', 'b'] },
    'Half price',
    'small a',
  ],
  ['its name and the logo', { boothName: 'Tea', boothShareContent: '', boothShareFileIdUrl: null }, 'Tea', LOGO],
  ['only its link when it didn’t load', null, '', LOGO],
])('a booth is shared with %s', async (_case, data, title, imageUrl) => {
  vi.mocked(getBoothDetail).mockImplementation(async () => (data ? ({ data } as never) : Promise.reject({ code: 500 })))
  const { page } = inPage(() => useBooth('7&a', useUpperParts()))
  await new Promise((resolve) => setTimeout(resolve))
  page.run('titleButtonTap', { index: 0, type: 'share' })
  expect(vi.mocked(openShareSheet).mock.lastCall![0]).toMatchObject({
    title,
    imageUrl,
    href: expect.stringMatching(/\/goodDetails\?boothId=7%26a&shareType=boothDetails$/),
  })
})
