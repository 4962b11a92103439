import type { IcbcSignData } from '../../src/common/api/taxi'
import { type Answers, data, done } from '../fixed'

const BANK = 'http://partner.localhost/bank'

const signing: IcbcSignData = {
  areaCode: '0119',
  appCustID: 'C1001',
  appID: 'sandbox',
  merID: 'M1',
  token: 'sandbox-sign',
  openUrl: BANK,
}

/** Cards that pay without asking. */
export const fixed: Answers = {
  'GET /app/livery/queryBindCardList': data([]),
  'POST /app/livery/bindingCard': data({ url: BANK, preContractId: 'sandbox-contract', sign: 'sandbox-signature' }),
  'POST /app/livery/unbindCard': done,
  'POST /app/livery/setPriority': done,
  'GET /app/livery/getICBCSignWithHoldData': data(signing),
  'GET /app/livery/queryUserSignICBCWithHold': done,
}
