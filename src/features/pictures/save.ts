import { alert } from '@/common/showing/toast'
import { downloadFile } from '@/platform/files'
import { pictureInfo, savePictureToAlbum } from '@/platform/pictures'
import { Unavailable } from '@/platform/unavailable'

/** Downloads a picture. An empty or wrong address brings a web page instead, which fails. */
async function downloadPicture(address: string): Promise<string> {
  const file = await downloadFile(address)
  await pictureInfo(file)
  return file
}

/** Puts a picture into the album, and shows the result. */
export async function saveWebPicture(address: string) {
  const file = await downloadPicture(address).catch(() => null)
  if (!file) return alert('文件下载失败!')
  await savePictureToAlbum(file).then(
    () => alert('文件保存成功!'),
    (failure) => failure instanceof Unavailable || alert('文件保存失败!'),
  )
}
