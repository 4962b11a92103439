import { bindingCard, getICBCSignWithHoldData } from '@/common/api/taxi'
import { rethrowBug } from '@/common/rethrowBug'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { t } from '@/locale'
import { bankPlugin } from '@/platform/payment'
import { systemInfo } from '@/platform/system'
import { lacks } from '@/platform/unavailable'
import { onReady, onUnload } from '@/shell/lifecycle'
import { pageUrl } from '@/shell/navigation'
import { BANK_OF_CHINA, ICBC, icbcTexts, isAppMissing } from './cards'

type IcbcTexts = ReturnType<typeof icbcTexts>

/** Opens the banks' pages and apps. None opens if its data are missing, or if the passenger has left the page. */
export function useBanks() {
  const onward = useOnward()
  const { send, handOver } = useSending((step: () => Promise<unknown>) => step())
  const tellNoPapers = () => alert(t('common.error.netBusy'))
  let icbc: IcbcTexts | undefined

  async function loadIcbc() {
    const { data } = await getICBCSignWithHoldData()
    return (icbc = data?.token ? icbcTexts(data) : icbc)
  }

  async function toIcbc(open: (texts: IcbcTexts) => Promise<void>) {
    if (lacks('banks')) return
    const texts = icbc ?? (await loadIcbc())
    if (!texts) return tellNoPapers()
    if (onward.isHere()) await handOver(open(texts))
  }

  async function toOtherBank(id: number) {
    const { code, data } = await bindingCard({ search: systemInfo().deviceId, searchType: id })
    if (code !== 200 || !onward.isHere()) return
    const { url, preContractId, sign } = data ?? {}
    if (id === BANK_OF_CHINA && url) return onward.navigateTo(pageUrl('/pages/webview/webview', { url, noAdd: 1 }))
    if (id !== BANK_OF_CHINA && preContractId && sign) return handOver(bankPlugin.sendContract({ preContractId, sign }))
    tellNoPapers()
  }

  const signAtIcbc = () => toIcbc(({ icbCParams }) => bankPlugin.singWithHold({ ICBCParams: icbCParams }))
  const leaveIcbc = () => toIcbc(({ icbUnBindCParams }) => bankPlugin.payMange({ tokenParams: icbUnBindCParams }))

  onUnload(bankPlugin.onResult((report) => isAppMissing(report) && alert(t('mine.senSelessPayment.tip.unApp'))))
  onReady(() => {
    loadIcbc().catch(rethrowBug)
    bankPlugin.initPay().catch(() => {})
  })

  return {
    bind: (id: number) => send(id === ICBC ? signAtIcbc : () => toOtherBank(id)),
    unbindIcbc: () => send(leaveIcbc),
  }
}
