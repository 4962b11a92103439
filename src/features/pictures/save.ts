import { alert } from '@/common/util/toast'
import { downloadFile } from '@/platform/files'
import { pictureInfo, savePictureToAlbum } from '@/platform/pictures'

/** An empty or wrong address brings a web page, which is no picture. */
async function downloadPicture(address: string): Promise<string> {
  const file = await downloadFile(address)
  await pictureInfo(file)
  return file
}

/** Puts a picture into the album, and says how that went. */
export async function saveWebPicture(address: string) {
  const file = await downloadPicture(address).catch(() => null)
  if (!file) return alert('文件下载失败!')
  const isSaved = await savePictureToAlbum(file).then(
    () => true,
    () => false,
  )
  alert(isSaved ? '文件保存成功!' : '文件保存失败!')
}
