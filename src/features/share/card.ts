import { openShareSheet } from '@/common/phone/shareSheet'
import { settings } from '@/common/settings'
import { isWeb, linkTo } from '@/platform/host'
import type { MiniProgram } from '@/platform/otherApps'
import { drawPicture } from '@/platform/pictures'

/** The picture for a card without one. */
export const LOGO = '/static/images/person/logo.png'

/** The largest picture that WeChat accepts, in bytes. */
const MOST_BYTES = 110 * 1024
const PICTURE = { width: 200, height: 200 }

export const miniProgram = (path: string, type = 0): MiniProgram => ({ id: settings.miniProgramId, path, type })

/** A small copy of a picture, with a lower quality until it is small enough. If the picture can't be read, the logo. */
export async function saveImg(url: string, quality = 0.6): Promise<string> {
  try {
    const { path, size } = await drawPicture(url, { ...PICTURE, quality })
    return size <= MOST_BYTES ? path : saveImg(url, quality * 0.7)
  } catch {
    return LOGO
  }
}

/**
 * Opens the share sheet for a card to WeChat friends. The card opens one of the app's pages, by its path in the mini
 * program; a browser shares the page's web address.
 */
export const sendCard = (path: string, title: string, imageUrl = '', type = 0) =>
  openShareSheet({ href: isWeb ? linkTo(path) : path, title, imageUrl, miniProgram: miniProgram(path, type) }, [
    'weChatFriends',
  ])
