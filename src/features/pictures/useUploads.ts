import { computed, ref } from 'vue'
import type { Id } from '@/common/api/call'
import { alert } from '@/common/showing/toast'
import { t } from '@/locale'
import type { PictureFile } from '@/platform/pictures'
import { showDialog } from '@/shell/dialog'
import { uploadPicture } from './upload'

/** A picture that the back end has, by its id and address. */
export type StoredPicture = { id: Id; url: string }
export type Upload = { path: string; status: 'uploading' | 'success' | 'failed'; stored?: StoredPicture }
export type Uploads = ReturnType<typeof useUploads>

const LARGEST = 10 * 1024 * 1024

/**
 * The pictures of a form. Each is uploaded as soon as it is added; `PictureUploader` shows them.
 *
 *     const uploads = useUploads(3)
 *     if (uploads.checkSettled() && (await uploads.dropFailed())) await feedbackSubmit({ ...form, fileIds: uploads.fileIds.value })
 *
 * A form with a draft keeps `stored` in it, and gives it back as `left`.
 */
export function useUploads(most: number, left: StoredPicture[] = []) {
  const pictures = ref<Upload[]>(left.map((stored) => ({ path: stored.url, status: 'success', stored })))
  const room = computed(() => most - pictures.value.length)
  const stored = computed(() => pictures.value.flatMap((picture) => picture.stored ?? []))
  const fileIds = computed(() => stored.value.map(({ id }) => id).join(','))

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

  return { pictures, room, stored, fileIds, add, remove, retry: send, checkSettled, dropFailed }
}
