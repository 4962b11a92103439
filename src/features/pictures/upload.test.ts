import { afterEach, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { uploadPicture } from './upload'

vi.mock('@/common/request', () => ({
  request: vi.fn(async () => ({ data: { id: 7, fileUrl: '/7.jpg', fileName: 'a' } })),
}))
afterEach(() => vi.unstubAllGlobals())

it('sends a picture as the field "file", named after its type', async () => {
  vi.stubGlobal('fetch', async () => new Response(new Blob(['picture'], { type: 'image/jpeg' })))
  expect(await uploadPicture('blob:1')).toEqual({ id: 7, url: '/7.jpg', fileName: 'a' })
  const { body } = vi.mocked(request).mock.lastCall![0]
  const file = (body as FormData).get('file') as File
  expect([file.name, file.type, file.size]).toEqual(['file.jpeg', 'image/jpeg', 7])
})
