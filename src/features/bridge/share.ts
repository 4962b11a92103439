/*
 * Shares content from an embedded page through the share sheet and handles the page's requests
 * around WeChat. `createShare` keeps one content per call: `loadShare` fills it from the back end,
 * and `shareApp` shares it, or a general invitation if nothing has been loaded by then. The page
 * hears of a share only if it went through. The mini program actions keep no state and work from
 * the request alone.
 */
import { type ShareSetting, getShare } from '@/common/api/customer'
import { getBaseUrl } from '@/common/env'
import { openShareSheet } from '@/common/phone/shareSheet'
import { storedUser } from '@/common/token'
import { inviteFriends } from '@/features/campaigns/invitation'
import { LOGO, miniProgram, saveImg, sendCard } from '@/features/share/card'
import { launchMiniProgram } from '@/platform/otherApps'
import { pageUrl } from '@/shell/navigation'
import { addParams, getParams } from './address'
import { textOf } from './protocol'
import type { Actions, Asked } from './useBridge'

/** The content that the share button of an embedded page shares. */
type ShareParams = Omit<ShareSetting, 'shareType' | 'shareUrl'> & { type: number; href: string }

const MINI_PROGRAM_CARD = 5
const DEAL_PAGE = '/pagesPublic/pages/life/purchase/detail'

/**
 * Read anew at each call, so a sign-in in between counts; empty if nobody is signed in.
 */
const userId = () => String(storedUser()?.id ?? '')

/**
 * Builds a new object each time, since `shareApp` writes a timestamp into the one it uses.
 */
const invitation = (): ShareParams => ({
  type: 0,
  href: addParams(`${getBaseUrl('tolvik_h5_url')}/registerss`, { inviterId: userId() }),
  title: 'Quvano',
  summary: 'Quvano',
  imageUrl: LOGO,
})

/** The share content of a web-view page, and the requests that change it. */
export function createShare() {
  // Both functions below work on this variable. It stays `undefined` until one of them sets it.
  let shareParams: ShareParams | undefined

  /** Loads the content from a setting of the back end, in place of the general invitation. */
  async function loadShare(shareId: string) {
    const { data } = await getShare(shareId)
    // Without data, the content from before stays in place.
    if (!data) return
    const { shareType, shareUrl, ...texts } = data
    const href = 'userId' in getParams(shareUrl) ? shareUrl : addParams(shareUrl, { userId: userId() })
    const loaded = { ...texts, type: Number(shareType), href }
    // Set before the picture is saved, so a share in the meantime already uses this content, with
    // the picture's original address. `loaded` is the same object, so the saved picture replaces
    // that address later.
    shareParams = loaded
    if (loaded.imageUrl) loaded.imageUrl = await saveImg(loaded.imageUrl)
  }

  async function shareApp({ request, reply }: Asked) {
    shareParams ??= invitation()
    // The timestamp is written into the kept content, so a second share of it carries the same
    // one.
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
    // `action` names the page's function that takes this reply.
    if (isShared) reply({ data: { ...shareParams, action: 'webViewShare' } })
  }

  return { loadShare, shareApp }
}

export const miniProgramActions: Actions = {
  QVSFriends: () => inviteFriends(),
  // Without parameters nothing is sent. Missing texts become empty, and a missing type becomes 0.
  QVSGeneralFriends: ({ request: { params } }) =>
    params && sendCard(textOf(params.path), textOf(params.title), textOf(params.imageUrl), Number(params.type ?? 0)),
  // Without WeChat nothing happens.
  QVSToWxMini: ({ request: { params } }) =>
    params && launchMiniProgram(miniProgram(textOf(params.path))).catch(() => {}),
}
