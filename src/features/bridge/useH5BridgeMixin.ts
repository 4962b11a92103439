import { type Ref, ref } from 'vue'
import { decode } from '@/shell/address'
import { comesToTrust, pageAddress } from '../trust/trust'
import { commonActions } from './actions'
import { addContext } from './address'
import { tabContext } from './context'
import type { WebView } from './protocol'
import { useBridge } from './useBridge'

type ThirdUrl = {
  url: string
  /** Only `true` and 1 count, no texts. */
  needToken?: unknown
}

/**
 * For a tab that shows a web page of its own:
 *
 *     const { webViewUrl, postMess, changeThirdUrl } = useH5BridgeMixin(useTemplateRef('currentWebview'))
 *     <WebFrame ref="currentWebview" :src="webViewUrl" @message="postMess" @retry="changeThirdUrl({ url })" />
 */
export function useH5BridgeMixin(currentWebview: Readonly<Ref<WebView | null>>) {
  const webViewUrl = ref('')

  async function setUrl({ url: encoded, needToken }: ThirdUrl): Promise<string> {
    const url = pageAddress(decode(encoded))
    const isTrusted = await comesToTrust(url)
    return addContext(url, tabContext(url, needToken === true || needToken === 1), isTrusted)
  }

  /** Adds the app's parameters to the address. The result is also kept as `webViewUrl`. */
  async function changeThirdUrl(third: ThirdUrl): Promise<string> {
    return (webViewUrl.value = await setUrl(third))
  }

  return { webViewUrl, changeThirdUrl, ...useBridge(currentWebview, commonActions) }
}
