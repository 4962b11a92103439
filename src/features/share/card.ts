import { settings } from '@/common/settings'
import { openShareSheet } from '@/common/util/shareSheet'
import type { MiniProgram } from '@/platform/otherApps'
import { drawPicture } from '@/platform/pictures'

/** The picture of a card that has none of its own. */
export const LOGO = '/static/images/person/logo.png'

/** WeChat takes pictures up to this size. */
const MOST_BYTES = 110 * 1024
const PICTURE = { width: 200, height: 200 }

export const miniProgram = (path: string, type = 0): MiniProgram => ({ id: settings.miniProgramId, path, type })

/** A small copy of a picture, drawn coarser until it is light enough. The logo stands in for one that can't be read. */
export async function saveImg(url: string, quality = 0.6): Promise<string> {
  try {
    const { path, size } = await drawPicture(url, { ...PICTURE, quality })
    return size <= MOST_BYTES ? path : saveImg(url, quality * 0.7)
  } catch {
    return LOGO
  }
}

/** Offers WeChat friends a card that opens one of the app's pages. */
export const sendCard = (path: string, title: string, imageUrl = '', type = 0) =>
  openShareSheet({ href: path, title, imageUrl, miniProgram: miniProgram(path, type) }, ['weChatFriends'])
