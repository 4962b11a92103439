import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { SourceRefused, choosePictures } from '@/platform/pictures'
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
  SourceRefused: class extends Error {
    constructor(readonly source: string) {
      super()
    }
  },
  choosePictures: vi.fn(),
  fileToSend: async (path: string) => ({ path, size: 1 }),
}))

const pass = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds)
const file = (path: string, size = 10_485_760) => ({ path, size })

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(choosePictures).mockReset().mockResolvedValue([])
  steer({ os: 'android' })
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

it('explains on Android while the system asks', async () => {
  let refuse = () => {}
  vi.mocked(choosePictures).mockReturnValue(
    new Promise((_, reject) => (refuse = () => reject(new SourceRefused('camera')))),
  )
  const { choose, isExplaining } = inPage(() => usePictureChooser()).result
  void choose(2)
  actionSheet.value!.answer(0)
  await pass(500)
  expect(isExplaining.value).toBe(true)
  refuse()
  await pass()
  expect(isExplaining.value).toBe(false)
  dialog.value!.answer({ confirm: false, cancel: true })
})

it.each([
  ['android', 'camera', 'Allow it?'],
  ['ios', 'camera', 'common.authorize.tipContent'],
  ['ios', 'album', 'kit.albumRefused'],
] as const)('offers the settings of an %s phone after a refused %s', async (os, source, content) => {
  steer({ os })
  vi.mocked(choosePictures).mockRejectedValue(new SourceRefused(source))
  const chosen = inPage(() => usePictureChooser({ words: () => ({ refused: 'Allow it?' }) })).result.choose()
  actionSheet.value?.answer(0)
  await pass()
  expect(dialog.value?.options.content).toBe(content)
  dialog.value!.answer({ confirm: false, cancel: true })
  expect(await chosen).toEqual([])
})

it('asks nothing itself on an iPhone, and takes a failing chooser for no choice', async () => {
  steer({ os: 'ios' })
  vi.mocked(choosePictures).mockRejectedValue(new Error('no camera'))
  expect(await inPage(usePictureChooser).result.choose()).toEqual([])
  expect(choosePictures).toHaveBeenCalledWith({ count: 1, source: ['camera', 'album'] })
})
