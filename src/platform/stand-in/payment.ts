import type { BankOperation, BankOrder, BankReport, Payment } from '../payment'
import { standIn } from '../standIn'
import { knownApps } from './apps'
import { ask, inOtherApp, say } from './dialog'

type Outcome = 'done' | 'cancel' | 'fail'

/**
 * In life the bank tells the operator what was paid or signed. Here the phone tells the sandbox, which may refuse it.
 */
async function tellOperator(operation: string, order: unknown): Promise<Outcome> {
  const answer = await fetch('/sandbox/paid', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ operation, order }),
  })
    .then((response) => response.json())
    .catch(() => null)
  return answer?.code === 200 ? 'done' : 'fail'
}

function goThrough(title: string, operation: string, order: unknown): Promise<Outcome> {
  const isPayment = operation === 'requestPayment' || operation === 'openPay'
  const choices = {
    done: isPayment ? say('付款', 'Pay') : say('完成', 'Done'),
    cancel: say('取消', 'Cancel'),
    fail: say('失敗', 'Fail'),
  }
  return inOtherApp(async () => {
    const { choice } = await ask({ title, choices, cancel: 'cancel' })
    return choice === 'done' ? tellOperator(operation, order) : choice
  })
}

/** The same words as the plugin reports on a phone. The app compares them. */
const walletReports: Record<Outcome, string> = {
  done: 'requestPayment:ok',
  cancel: 'requestPayment:fail cancel',
  fail: 'requestPayment:fail',
}

export async function payByWallet({ orderInfo }: Payment): Promise<{ errMsg: string }> {
  return { errMsg: walletReports[await goThrough(say('微信支付', 'WeChat Pay'), 'requestPayment', orderInfo)] }
}

const payApps: Record<BankOrder['type'], string> = { BOCPAY: 'bocpay', TAIFUNGPAY: 'taifung', ALIPAY: 'alipay' }
const PAID = 2000
const NO_APP = -2

export async function callBank(
  operation: BankOperation,
  params: Partial<BankOrder>,
  report: (report: BankReport) => void,
): Promise<void> {
  const name = params.type ? payApps[params.type] : operation === 'sendContract' ? 'taifung' : 'icbc'
  if (!standIn().apps.includes(name)) return report({ result: NO_APP, type: operation })
  const outcome = await goThrough(knownApps.find((app) => app.name === name)!.title, operation, params)
  report({ result: JSON.stringify({ resultCode: outcome === 'done' ? PAID : 0 }), type: operation })
}
