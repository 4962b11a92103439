import { type ShareSetting, getShare } from '@/common/api/customer'
import { membershipActivity, membershipShare } from '@/common/api/invitation'
import { getBaseUrl } from '@/common/env'
import { settings } from '@/common/settings'
import { openShareSheet } from '@/common/util/shareSheet'
import { type MiniProgram, launchMiniProgram } from '@/platform/otherApps'
import { drawPicture } from '@/platform/pictures'
import { decode } from '@/shell/address'
import { currentPage, pageUrl } from '@/shell/navigation'
import { addParams, getParams } from './address'
import { storedUser } from './context'
import { textOf } from './protocol'
import type { Actions, Asked } from './useBridge'

/** What the share button of an embedded page shares. */
type ShareParams = Omit<ShareSetting, 'shareType' | 'shareUrl'> & { type: number; href: string }

/** The picture of a card that has none of its own. */
export const LOGO = '/static/images/person/logo.png'
const MINI_PROGRAM_CARD = 5
const DEAL_PAGE = '/pagesPublic/pages/life/purchase/detail'
const INVITATION_PAGE = '/pagesPublic/pages/invitation/newBenefits/index'

/** WeChat takes pictures up to this size. */
const MOST_BYTES = 110 * 1024
const PICTURE = { width: 200, height: 200 }

const userId = () => String(storedUser()?.id ?? '')
const miniProgram = (path: string, type = 0): MiniProgram => ({ id: settings.miniProgramId, path, type })

/** A small copy of a picture, drawn coarser until it is light enough. The logo stands in for one that can't be read. */
export async function saveImg(url: string, quality = 0.6): Promise<string> {
  try {
    const { path, size } = await drawPicture(url, { ...PICTURE, quality })
    return size <= MOST_BYTES ? path : saveImg(url, quality * 0.7)
  } catch {
    return LOGO
  }
}

const invitation = (): ShareParams => ({
  type: 0,
  href: addParams(`${getBaseUrl('tolvik_h5_url')}/registerss`, { inviterId: userId() }),
  title: 'Quvano',
  summary: 'Quvano',
  imageUrl: LOGO,
})

/** The share content of one web-view page, and the request that offers it. */
export function createShare() {
  let shareParams: ShareParams | undefined

  /** Takes the content from a setting of the back end, in place of the general invitation. */
  async function loadShare(shareId: string) {
    const { data } = await getShare(shareId)
    if (!data) return
    const { shareType, shareUrl, ...texts } = data
    const href = 'userId' in getParams(shareUrl) ? shareUrl : addParams(shareUrl, { userId: userId() })
    const loaded = { ...texts, type: Number(shareType), href }
    shareParams = loaded
    if (loaded.imageUrl) loaded.imageUrl = await saveImg(loaded.imageUrl)
  }

  async function shareApp({ request, reply }: Asked) {
    shareParams ??= invitation()
    if (!('timestamp' in getParams(shareParams.href)))
      shareParams.href = addParams(shareParams.href, { timestamp: String(Date.now()) })
    const { type, href, title, summary, imageUrl } = shareParams
    const isCard = type === MINI_PROGRAM_CARD
    const opensWebPage = isCard && request.navigateTo === 'webview'
    const path = opensWebPage
      ? pageUrl('/pages/webview/webview', { url: href, needToken: false })
      : `${DEAL_PAGE}?${href.split('?')[1]}`
    const content = { href, title, summary, imageUrl, ...(isCard && { miniProgram: miniProgram(path) }) }
    const isShared = await openShareSheet(content, opensWebPage ? ['weChatFriends', 'weChatMoments'] : undefined)
    if (isShared) reply({ data: { ...shareParams, action: 'webViewShare' } })
  }

  return { loadShare, shareApp }
}

const sendCard = (path: string, title: string, imageUrl = '', type = 0) =>
  openShareSheet({ href: path, title, imageUrl, miniProgram: miniProgram(path, type) }, ['weChatFriends'])

/** Invites friends to the activity that runs now. */
async function inviteFriends() {
  const page = currentPage()
  const { data: activity } = await membershipActivity()
  if (!activity) return
  const { data: shareId } = await membershipShare(activity.id)
  // The menu must not come up over another page.
  if (currentPage() !== page) return
  const path = pageUrl(INVITATION_PAGE, { userid: userId(), activityId: shareId, taskId: activity.id })
  await sendCard(path, decode(activity.shareContent), activity.shareLogUrl[0])
}

export const miniProgramActions: Actions = {
  QVSFriends: inviteFriends,
  QVSGeneralFriends: ({ request: { params } }) =>
    params && sendCard(textOf(params.path), textOf(params.title), textOf(params.imageUrl), Number(params.type ?? 0)),
  // Without WeChat nothing happens.
  QVSToWxMini: ({ request: { params } }) =>
    params && launchMiniProgram(miniProgram(textOf(params.path))).catch(() => {}),
}
