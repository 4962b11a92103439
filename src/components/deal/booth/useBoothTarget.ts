import { getBoothDetail } from '@/common/api/deals'
import type { LifeBooth } from '@/common/api/purchase'
import { goWebview } from '@/common/opening/openPages'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { t } from '@/locale'
import { isWeb } from '@/platform/host'
import { isAppInstalled, launchApp, openUrl } from '@/platform/otherApps'
import { systemInfo } from '@/platform/system'
import { navigateTo, pageUrl } from '@/shell/navigation'

const TARGET = { webPage: 1, deals: 2, otherApp: 3 }

async function openOtherApp({ packName, redirectUrl, downLink, appName }: LifeBooth) {
  const app = { androidName: packName ?? '', iosName: redirectUrl ?? '' }
  const tellMissing = () => alert(`未找到“${appName ?? ''}”，请下载安装`)
  // An iPhone's browser opens the app, or says itself that it is missing.
  if (isWeb && systemInfo().platform === 'ios' && redirectUrl) return openUrl(redirectUrl).catch(tellMissing)
  if (await isAppInstalled(app).catch(() => false)) return launchApp(app).catch(tellMissing)
  if (systemInfo().platform === 'android' && downLink) return openUrl(downLink).catch(tellMissing)
  tellMissing()
}

/** Opens the target of a booth. */
export function useBoothTarget() {
  const { isHere } = useOnward()

  /** The web-view page decides who may have the token. */
  async function openWebPage({ id, redirectUrl }: LifeBooth) {
    const { code } = await getBoothDetail(id)
    if (code === 200 && redirectUrl && isHere()) await goWebview(redirectUrl)
  }

  return useSending(async (booth: LifeBooth) => {
    const target = Number(booth.redirectType)
    if (target === TARGET.webPage) return openWebPage(booth)
    if (target === TARGET.deals) await navigateTo(pageUrl('/pages/life/purchase/boothList', { boothId: booth.id }))
    if (target === TARGET.otherApp) await openOtherApp(booth)
    // A booth without a target is only a picture.
    if (target > TARGET.otherApp) alert(t('shell.noPage'))
  }).send
}
