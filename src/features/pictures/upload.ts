import type { Id } from '@/common/api/call'
import { request } from '@/common/request'

export type UploadedFile = { id: Id; url: string; fileName: string }
type StoredFile = { id: Id; fileUrl: string; fileName: string }

/** Sends a picture of the phone as the form's field "file". */
async function send<Answer>(url: string, path: string): Promise<Answer> {
  const content = await (await fetch(path)).blob()
  const { type } = content
  const body = new FormData()
  body.append('file', new File([content], `file.${type.split('/')[1] ?? 'jpg'}`, { type }))
  return (await request<Answer>({ method: 'POST', url, body })).data
}

/** Uploads a picture to the file service, which names it by an id. */
export async function uploadPicture(path: string): Promise<UploadedFile> {
  const { id, fileUrl, fileName } = await send<StoredFile>('/file/uploadFileStorage', path)
  return { id, url: fileUrl, fileName }
}

/** Uploads the picture for the profile, and gives its address. */
export const uploadAvatar = async (path: string) => (await send<{ url: string }>('/file/upload', path)).url
