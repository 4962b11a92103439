import type { Id } from '@/common/api/call'
import { upload } from '@/common/request'

export type UploadedFile = { id: Id; url: string; fileName: string }
type StoredFile = { id: Id; fileUrl: string; fileName: string }

const send = async <Answer>(url: string, filePath: string) =>
  (await upload<Answer>(url, { filePath, name: 'file', timeout: 60_000 })).data

/** Uploads a picture to the file service, which names it by an id. */
export async function uploadPicture(path: string): Promise<UploadedFile> {
  const { id, fileUrl, fileName } = await send<StoredFile>('/file/uploadFileStorage', path)
  return { id, url: fileUrl, fileName }
}

/** Uploads the picture for the profile, and gives its address. */
export const uploadAvatar = async (path: string) => (await send<{ url: string }>('/file/upload', path)).url
