import { type PayConfigResult, taiFungSign } from '@/common/api/pay'
import { payByWallet } from '@/common/phone/otherApps'
import { wayBack } from '@/platform/host'
import { openUrl } from '@/platform/otherApps'
import { type BankOrder, type BankReport, bankPlugin } from '@/platform/payment'
import { has } from '@/platform/unavailable'
import { readRecord } from '@/shell/address'

export const PAY = { icbc: 1, boc: 2, taiFung: 3, wechat: 4, alipay: 5, icbcWechat: 7 } as const
type PayType = (typeof PAY)[keyof typeof PAY]

/** The number of the way to pay. The first two banks have each other's number as a channel. */
export const payTypeOf = (channelId: number): number => ({ 1: PAY.boc, 2: PAY.icbc })[channelId] ?? channelId

/**
 * The result of an opened payment. opened: the bank's page or app was opened, or the wallet has failed, and only the
 * back end knows the result. paid, cancelled: reported by the wallet. taken: reported by the bank's app, perhaps after
 * "opened". missing: the phone has no app for it.
 */
export type Outcome = 'opened' | 'paid' | 'taken' | 'cancelled' | 'missing'
/** Opens a bank or wallet. Ends when the passenger is back; the result is reported by `tell`. */
export type Opening = (tell: (outcome: Outcome) => void) => Promise<unknown>

const NO_APP = -2
const PAID = 2000
/** The plugin's reports on payments without a tap. */
const CONTRACTS = ['singWithHold', 'sendContract', 'payMange']

export function outcomeOf({ result, type = '' }: BankReport): 'missing' | 'taken' | undefined {
  if (CONTRACTS.includes(type)) return
  if (Number(result) === NO_APP) return 'missing'
  if (Number(readRecord<{ resultCode: number }>(String(result))?.resultCode) === PAID) return 'taken'
}

const bankPage =
  (url: string): Opening =>
  (tell) =>
    openUrl(url).then(
      () => tell('opened'),
      () => tell('missing'),
    )

/**
 * Ends the listening for the bank's report. A report names no order, so it counts for the payment that was opened last.
 */
let stopListening = () => {}

const bankApp =
  (type: BankOrder['type'], order: unknown): Opening =>
  (tell) =>
    new Promise<void>((resolve) => {
      let isReported = false
      function end(outcome: Outcome) {
        tell(outcome)
        resolve()
      }
      stopListening = bankPlugin.onResult((report) => {
        const outcome = outcomeOf(report)
        if (!outcome) return
        isReported = true
        stopListening()
        end(outcome)
      })
      bankPlugin.openPay({ type, payOrderString: JSON.stringify(order) }).then(
        () => isReported || end('opened'),
        () => isReported || end('missing'),
      )
    })

const wallet =
  (orderInfo: object): Opening =>
  async (tell) => {
    const told = await payByWallet({ provider: 'wxpay', orderInfo })
    tell(told === 'untold' ? 'opened' : told)
  }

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

type Way = {
  /** The app that must be on the phone. A bank's page needs none. */
  app?: 'weixin' | 'banks'
  /** The bank needs the address of this app to lead back. */
  leadsBack?: boolean
  /** Opens the bank or wallet with the back end's pay data. Gives nothing if the data are incomplete. */
  open: (data: PayConfigResult) => Opening | undefined | Promise<Opening | undefined>
}

/** All differences between the ways to pay. The type checker asks for a line for each. */
const WAYS: Record<PayType, Way> = {
  [PAY.icbc]: { leadsBack: true, open: ({ guideUrl }) => (guideUrl ? bankPage(guideUrl) : undefined) },
  [PAY.boc]: { app: 'banks', open: ({ payOrderString: order }) => (order ? bankApp('BOCPAY', order) : undefined) },
  [PAY.taiFung]: {
    app: 'banks',
    open: async ({ result }) => (result?.prepayId ? bankApp('TAIFUNGPAY', await signed(result.prepayId)) : undefined),
  },
  [PAY.wechat]: {
    app: 'weixin',
    open: ({ payOrderString: order }) => (order ? wallet(walletOrder(order)) : undefined),
  },
  [PAY.alipay]: { app: 'banks', open: ({ payOrderString: order }) => (order ? bankApp('ALIPAY', order) : undefined) },
  [PAY.icbcWechat]: { app: 'weixin', leadsBack: true, open: (data) => wallet({ ...data }) },
}

const wayOf = (payType: number): Way | undefined => WAYS[payType as PayType]

export const returnUrlOf = (payType: number, returnPage: string) =>
  wayOf(payType)?.leadsBack ? wayBack('quvano://', returnPage) : undefined

/** Whether a channel's page or app can be opened from here. */
export function opensHere(channelId: number): boolean {
  const app = wayOf(payTypeOf(channelId))?.app
  return !app || has(app)
}

/**
 * Gives the opening for some pay data. Nothing if the data are incomplete, or if this release doesn't know the way to
 * pay.
 */
export async function openingOf(payType: number, data: PayConfigResult | null): Promise<Opening | undefined> {
  if (!data) return
  stopListening()
  return wayOf(payType)?.open(data)
}
