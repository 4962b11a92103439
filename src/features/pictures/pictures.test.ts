import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { choosePictures } from '@/platform/pictures'
import { steer } from '@/platform/standIn'
import { actionSheet } from '@/shell/actionSheet'
import { dialog } from '@/shell/dialog'
import { toast } from '@/shell/toast'
import { inPage } from '../../../tests/in-page'
import { usePictureChooser } from './usePictureChooser'
import { useUploads } from './useUploads'

const sent = vi.hoisted(() => new Map<string, { store: (id: number) => void; fail: () => void }>())
vi.mock('./upload', () => ({
  uploadPicture: (path: string) =>
    new Promise((resolve, reject) => sent.set(path, { store: (id) => resolve({ id }), fail: () => reject({}) })),
}))
vi.mock('@/platform/pictures', () => ({
  choosePictures: vi.fn(),
  fileToSend: async (path: string) => ({ path, size: 1 }),
}))

const pass = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds)
const file = (path: string, size = 10_485_760) => ({ path, size })

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(choosePictures).mockReset().mockResolvedValue([])
  steer({ os: 'android', permissions: { camera: 'denied' } })
})
afterEach(() => vi.useRealTimers())

it('gives each id to its own picture, and none for one that failed or was deleted', async () => {
  const { pictures, fileIds, add, remove, retry, checkSettled } = useUploads(3)
  add([file('a'), file('huge', 10_485_761), file('b'), file('c')])
  expect([[...sent.keys()], toast.value?.title]).toEqual([['a', 'b', 'c'], 'mine.feedback.tip.photoSize'])

  sent.get('c')!.store(3)
  sent.get('a')!.fail()
  await pass()
  expect(pictures.value.map(({ status }) => status)).toEqual(['failed', 'uploading', 'success'])
  expect([checkSettled(), toast.value?.title]).toEqual([false, 'mine.feedback.uploading'])

  remove(pictures.value[1]!)
  sent.get('b')!.store(2)
  await pass()
  expect([checkSettled(), fileIds.value]).toEqual([true, '3'])

  void retry(pictures.value[0]!)
  sent.get('a')!.store(1)
  await pass()
  expect(fileIds.value).toBe('1,3')
})

it('leaves the first question about the camera to Android, and offers the settings from the second on', async () => {
  const { choose, isExplaining } = inPage(() => usePictureChooser({ words: () => ({ refused: 'Allow it?' }) })).result
  async function chooseCamera() {
    void choose(2)
    actionSheet.value!.answer(0)
    await pass(500)
  }

  await chooseCamera()
  expect([dialog.value, isExplaining.value]).toEqual([null, false])
  await chooseCamera()
  expect([dialog.value?.options, isExplaining.value]).toEqual([{ title: '提示', content: 'Allow it?' }, true])
  dialog.value!.answer({ confirm: false, cancel: true })
  await pass()
  expect(isExplaining.value).toBe(false)
  expect(vi.mocked(choosePictures).mock.calls).toEqual([[{ count: 2, source: ['camera'] }]])
})

it('asks nothing itself on an iPhone, and takes a failing chooser for no choice', async () => {
  steer({ os: 'ios' })
  vi.mocked(choosePictures).mockRejectedValue(new Error('no camera'))
  expect(await inPage(usePictureChooser).result.choose()).toEqual([])
  expect(choosePictures).toHaveBeenCalledWith({ count: 1, source: ['camera', 'album'] })
})
