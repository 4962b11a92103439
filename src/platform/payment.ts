import { isPlayed } from './host'
import { listeners } from './listeners'
import { hasPlugin, pluginFor } from './unavailable'

export type Payment = { provider: string; orderInfo: unknown }
export type BankOrder = { type: 'BOCPAY' | 'ALIPAY' | 'TAIFUNGPAY'; payOrderString: string }
/** `result` -2, or -3 after `sendContract`: the bank's app isn't installed. */
export type BankReport = { result: number | string; type?: string; resultCode?: number }
/** The operations as the banks' plugin spells them: `singWithHold` signs a card, `payMange` manages the payments. */
export type BankOperation = 'initPay' | 'openPay' | 'singWithHold' | 'sendContract' | 'payMange'

const reports = listeners<BankReport>()
let isListening = false

/** The wallet's payment sheet. It reports "requestPayment:ok" when the person has paid. */
export async function requestPayment(payment: Payment): Promise<{ errMsg: string }> {
  if (isPlayed) return (await import('./stand-in/payment')).payByWallet(payment)
  const { QuvanoPhone } = await pluginFor('weixin')
  return QuvanoPhone.requestPayment(payment)
}

async function callBank(operation: BankOperation, params: object = {}): Promise<void> {
  if (isPlayed) return (await import('./stand-in/payment')).callBank(operation, params, reports.tell)
  const { QuvanoPhone } = await pluginFor('banks')
  if (!isListening) await QuvanoPhone.addListener('payResult', reports.tell)
  isListening = true
  await QuvanoPhone.callBank({ operation, params })
}

/**
 * The banks' payment plugin. Its calls resolve when the person is back from the bank's app. The result is reported
 * separately.
 */
export const bankPlugin = {
  /** The app calls this at its start, when the passenger hasn't asked for anything: a missing plugin isn't reported. */
  initPay: async () => void (hasPlugin() && (await callBank('initPay'))),
  openPay: (order: BankOrder) => callBank('openPay', order),
  singWithHold: (params: { ICBCParams: string }) => callBank('singWithHold', params),
  sendContract: (params: { preContractId: string; sign: string }) => callBank('sendContract', params),
  payMange: (params: { tokenParams: string }) => callBank('payMange', params),
  onResult: reports.add,
}
