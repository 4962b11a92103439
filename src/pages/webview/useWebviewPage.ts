import { type Ref, ref } from 'vue'
import { signInUrl } from '@/common/opening/openPages'
import { useOnward } from '@/common/sending/useOnward'
import { useDelay } from '@/common/time/useDelay'
import { storedToken } from '@/common/token'
import { commonActions, getLogin } from '@/features/bridge/actions'
import { addContext, addParams, getParams, hostTitle } from '@/features/bridge/address'
import { pageContext } from '@/features/bridge/context'
import { phoneActions } from '@/features/bridge/phoneActions'
import { type WebView, textOf } from '@/features/bridge/protocol'
import { createShare, miniProgramActions } from '@/features/bridge/share'
import { type Asked, useBridge } from '@/features/bridge/useBridge'
import { comesToTrust, pageAddress } from '@/features/trust/trust'
import { onShow, onUnload, usePage } from '@/shell/lifecycle'
import { navigateBack } from '@/shell/navigation'

/** Milliseconds. The title, and the way to the sign-in page, wait until this page stands. */
const MOMENT = 100
const COLOR = /^#[\da-f]{6}$/i

/** The title of the bar, which comes from the web page's address or from the page itself. */
function usePageTitle() {
  const page = usePage()
  let titleTimer: ReturnType<typeof setTimeout> | undefined

  const clearTitleName = () => clearTimeout(titleTimer)

  function setTitleName(title: string) {
    clearTitleName()
    titleTimer = setTimeout(() => (page.title.value = title), MOMENT)
  }

  function updateTitle({ params: { title, frontColor, backgroundColor } }: Asked) {
    if (title) {
      clearTitleName()
      page.title.value = textOf(title)
    }
    const [front, background] = [textOf(frontColor), textOf(backgroundColor)]
    if (COLOR.test(front) && COLOR.test(background))
      Object.assign(page.barColor, { background, front: front.toLowerCase() === '#ffffff' ? 'white' : 'black' })
  }

  onUnload(clearTitleName)
  return { setTitleName, updateTitle }
}

/** Shows the web page in the query, and connects it with the app. */
export function useWebviewPage(currentWebview: Readonly<Ref<WebView | null>>) {
  const { query: opts, isFromOutside } = usePage()
  const url = pageAddress(opts.url)
  const webViewUrl = ref('')
  const delay = useDelay()
  const onward = useOnward()
  const { setTitleName, updateTitle } = usePageTitle()
  const { loadShare, shareApp } = createShare()
  let goToLogin = false

  async function signInFirst() {
    await delay(MOMENT)
    await onward.untilUncovered()
    goToLogin = true
    await onward.navigateTo(signInUrl('/pages/webview/webview'))
  }

  /** The address with the app's parameters, or false if the passenger must sign in first. */
  async function setUrl(): Promise<string | false> {
    const { appTitle, needToken } = getParams(url)
    if (appTitle && !isFromOutside) setTitleName(appTitle)
    const needsUser = opts.needToken === 'true' || needToken === 'true'
    if (needsUser && !storedToken()) {
      void signInFirst()
      return false
    }
    const isTrusted = await comesToTrust(url)
    // A link from outside may name a trusted host that leads on to any other page, which would then see the parameters.
    return addContext(url, pageContext(url, needsUser), isTrusted && !isFromOutside)
  }

  async function initData() {
    if (opts.noAdd === '1') {
      webViewUrl.value = addParams(url, { timestamp: String(Date.now()) })
      return
    }
    const address = await setUrl()
    if (!address) return
    webViewUrl.value = address
    const { shareId } = getParams(url)
    // If this fails, the request layer reports it, and the general invitation stays.
    if (shareId) await loadShare(shareId).catch(() => {})
  }

  onShow(() => {
    if (!goToLogin) return
    goToLogin = false
    if (storedToken()) void initData()
    else void navigateBack()
  })

  // Anybody may have written the `appTitle` of a link.
  if (isFromOutside) setTitleName(hostTitle(url))
  void initData()

  const { postMess } = useBridge(currentWebview, {
    ...commonActions,
    ...phoneActions,
    ...miniProgramActions,
    getLogin: (asked) => !asked.isActionLock && getLogin(asked),
    share: shareApp,
    QVSUpdateTitle: updateTitle,
  })
  return { webViewUrl, initData, postMess }
}
