import { type PayConfigResult, taiFungSign } from '@/common/api/pay'
import { getWXPayment } from '@/common/util/navigation'
import { openUrl } from '@/platform/otherApps'
import { type BankOrder, bankPlugin } from '@/platform/payment'
import { lacks } from '@/platform/unavailable'

export const PAY = { icbc: 1, boc: 2, taiFung: 3, wechat: 4, alipay: 5, icbcWechat: 7 } as const

/** The first two banks have each other's number. */
export const payTypeOf = (channelId: number): number => ({ 1: PAY.boc, 2: PAY.icbc })[channelId] ?? channelId

/** Only a bank's page and its wallet need to be told the way back to the app. */
export const returnUrlOf = (payType: number) =>
  payType === PAY.icbc || payType === PAY.icbcWechat ? 'quvano://' : undefined

/** Whether a way to pay needs an app that can't be reached from here; the passenger is told so. A bank's page needs none. */
export const lacksAppFor = (payType: number): boolean =>
  payType !== PAY.icbc && lacks(payType === PAY.wechat || payType === PAY.icbcWechat ? 'weixin' : 'banks')

/**
 * opened: the bank's page or app was opened, and only the back end knows what came of it.
 * paid, cancelled: as the wallet tells. missing: the phone has no app for it.
 */
export type Outcome = 'opened' | 'paid' | 'cancelled' | 'missing'
export type Opening = () => Promise<Outcome>

const NO_APP = -2

const bankPage =
  (url: string): Opening =>
  () =>
    openUrl(url).then(
      () => 'opened',
      () => 'missing',
    )

const bankApp =
  (type: BankOrder['type'], order: unknown): Opening =>
  async () => {
    let stopListening = () => {}
    const missing = new Promise<Outcome>((resolve) => {
      stopListening = bankPlugin.onResult(({ result }) => Number(result) === NO_APP && resolve('missing'))
    })
    const opened = bankPlugin.openPay({ type, payOrderString: JSON.stringify(order) }).then<Outcome, Outcome>(
      () => 'opened',
      () => 'missing',
    )
    return Promise.race([missing, opened]).finally(stopListening)
  }

const wallet =
  (orderInfo: object): Opening =>
  async () =>
    (await getWXPayment({ provider: 'wxpay', orderInfo }, 'app')) ? 'paid' : 'cancelled'

function walletOrder(order: unknown) {
  const { appid, payNoncestr, partnerId, prepayId, payTimestamp, paySign, ...rest } = order as Record<string, unknown>
  return {
    appid,
    noncestr: payNoncestr,
    package: rest.package,
    partnerid: partnerId,
    prepayid: prepayId,
    timestamp: payTimestamp,
    sign: paySign,
  }
}

async function signed(prepayId: string) {
  const { msg } = await taiFungSign({ prepayId })
  return { prepayId, sign: msg }
}

/** How the bank or wallet is opened with the back end's pay data; nothing when the data lack what it needs. */
export async function openingOf(payType: number, data: PayConfigResult | null): Promise<Opening | undefined> {
  if (!data) return
  const { guideUrl, payOrderString, result } = data
  if (payType === PAY.icbcWechat) return wallet({ ...data })
  if (payType === PAY.icbc) return guideUrl ? bankPage(guideUrl) : undefined
  if (payType === PAY.taiFung)
    return result?.prepayId ? bankApp('TAIFUNGPAY', await signed(result.prepayId)) : undefined
  if (!payOrderString) return
  if (payType === PAY.wechat) return wallet(walletOrder(payOrderString))
  return bankApp(payType === PAY.alipay ? 'ALIPAY' : 'BOCPAY', payOrderString)
}
