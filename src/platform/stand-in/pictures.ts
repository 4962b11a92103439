import type { PictureSource } from '../pictures'
import { ask, say } from './dialog'

export async function askSource(): Promise<PictureSource | undefined> {
  const choices = {
    camera: say('拍照', 'Take a photo'),
    album: say('從相簿選擇', 'Choose from album'),
    cancel: say('取消', 'Cancel'),
  }
  const { choice } = await ask({ title: say('選擇圖片', 'Choose a picture'), choices, cancel: 'cancel' })
  return choice === 'cancel' ? undefined : choice
}
