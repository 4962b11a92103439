import { expect, test, vi } from 'vitest'
import { request } from '@/common/request'
import { useAdverts } from './useAdverts'

vi.mock('@/common/request', () => ({ request: vi.fn() }))

test.each([
  ['numbers', Number],
  ['texts', String],
])('kind and place of an advert may come as %s', async (_, as) => {
  const advert = (id: number, type: number, place: number) => ({ id, type: as(type), bannerPosition: as(place) })
  vi.mocked(request).mockResolvedValue({ code: 200, data: [advert(1, 4, 1), advert(2, 2, 0), advert(3, 4, 2)] })
  const { banners, advertShowList, getAdvert } = useAdverts()
  await getAdvert()
  expect([banners.value, advertShowList.value]).toMatchObject([[{ id: 1 }], [{ id: 2 }]])
})
