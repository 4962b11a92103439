import { computed, ref } from 'vue'
import type { Id } from '@/common/api/call'
import { alert } from '@/common/showing/toast'
import { t } from '@/locale'
import type { PictureFile } from '@/platform/pictures'
import { showDialog } from '@/shell/dialog'
import { uploadPicture } from './upload'

/** A picture that the back end has, by its id and address. */
export type StoredPicture = { id: Id; url: string }
/** A picture in the draft of a form: null if the back end didn't have it yet. Such a picture is lost by a reload. */
export type KeptPicture = StoredPicture | null
export type Upload = { path: string; status: 'uploading' | 'success' | 'failed'; stored?: StoredPicture }
export type Uploads = ReturnType<typeof useUploads>

const LARGEST = 10 * 1024 * 1024

/**
 * The pictures of a form. Each is uploaded as soon as it is added; `PictureUploader` shows them.
 *
 *     const uploads = useUploads(3)
 *     if (uploads.checkSettled() && (await uploads.dropFailed())) await feedbackSubmit({ ...form, fileIds: uploads.fileIds.value })
 *
 * A form with a draft keeps `kept` in it, and gives it back as `left`.
 */
export function useUploads(most: number, left: KeptPicture[] = []) {
  const pictures = ref<Upload[]>(
    left.filter((picture) => picture !== null).map((stored) => ({ path: stored.url, status: 'success', stored })),
  )
  /** Whether a reload has lost pictures, which must be chosen again. */
  const hasLost = ref(left.includes(null))
  const room = computed(() => most - pictures.value.length)
  const kept = computed<KeptPicture[]>(() => [
    ...pictures.value.map(({ stored = null }) => stored),
    ...(hasLost.value ? [null] : []),
  ])
  const fileIds = computed(() => pictures.value.flatMap(({ stored }) => stored?.id ?? []).join(','))

  async function send(picture: Upload) {
    picture.status = 'uploading'
    try {
      const { id, url } = await uploadPicture(picture.path)
      if (id != null) picture.stored = { id, url }
    } catch (failure) {
      // The request layer reports a refusal, but not an answer without a file, nor a file that can't be read.
      if (failure instanceof Error) alert(t('mine.user.tip.uploadFail'))
    }
    picture.status = picture.stored ? 'success' : 'failed'
  }

  function add(files: PictureFile[]) {
    if (files.length > 0) hasLost.value = false
    const fitting = files.filter(({ size }) => size <= LARGEST)
    if (fitting.length < files.length) alert(t('mine.feedback.tip.photoSize'))
    for (const { path } of fitting) {
      pictures.value.push({ path, status: 'uploading' })
      void send(pictures.value.at(-1)!)
    }
  }

  function remove(picture: Upload) {
    pictures.value = pictures.value.filter((other) => other !== picture)
  }

  /** Whether the form can be sent. While a picture is still being uploaded it can't, and the passenger is told. */
  function checkSettled(): boolean {
    const isUploading = pictures.value.some(({ status }) => status === 'uploading')
    if (isUploading) alert(t('mine.feedback.uploading'))
    return !isUploading
  }

  /** Removes the pictures that have failed, if the passenger agrees. If not, the form can't be sent. */
  async function dropFailed(): Promise<boolean> {
    const failed = pictures.value.filter(({ status }) => status === 'failed')
    if (failed.length === 0) return true
    const { confirm } = await showDialog({
      title: t('mine.user.tip.uploadFail'),
      content: t('pictures.sendWithoutFailed'),
      confirmText: t('common.button.submit'),
    })
    if (confirm) failed.forEach(remove)
    return confirm
  }

  return { pictures, hasLost, room, kept, fileIds, add, remove, retry: send, checkSettled, dropFailed }
}
