import type { PayChannel, PayConfigResult, PayDiscountTitle } from '../../src/common/api/pay'
import type { IcbcSignData } from '../../src/common/api/taxi'
import { type Answers, data, done, picture, text } from '../fixed'

const BANK = 'http://partner.localhost/bank'

const channel = (id: number, type: number, hant: string, hans: string, en: string): PayChannel => ({
  id,
  type,
  name: hant,
  logo: picture('service/wallet'),
  onlineNameHant: hant,
  onlineNameHans: hans,
  onlineNameEn: en,
  onlinelFile: picture('service/wallet'),
  noFeelNameHant: `${hant}無感支付`,
  noFeelNameHans: `${hans}无感支付`,
  noFeelNameEn: `${en} senseless payment`,
  noFeelFile: picture('service/wallet'),
})

const channels = [
  channel(1, 3, '中國銀行', '中国银行', 'Bank of China'),
  channel(2, 3, '工銀澳門', '工银澳门', 'ICBC Macau'),
  channel(3, 3, '大豐銀行', '大丰银行', 'Tai Fung Bank'),
  channel(4, 2, '微信支付', '微信支付', 'WeChat Pay'),
  channel(7, 2, '工銀微信', '工银微信', 'ICBC WeChat'),
]

const discount: PayDiscountTitle = {
  payId: 2,
  discountTitleHant: '立減 3 元',
  discountTitleHans: '立减 3 元',
  discountTitleEn: 'MOP 3 off',
  discountContentHant: '每日首筆，滿 30 元可用',
  discountContentHans: '每日首笔，满 30 元可用',
  discountContentEn: 'First payment of the day, from MOP 30',
}

/** Something for each kind of payment. */
const payment = data<PayConfigResult>({
  guideUrl: BANK,
  payOrderString: 'sandbox-payment',
  result: { prepayId: 'sandbox-prepay' },
})

const signing: IcbcSignData = {
  areaCode: '0119',
  appCustID: 'C1001',
  appID: 'sandbox',
  merID: 'M1',
  token: 'sandbox-sign',
  openUrl: BANK,
}

export const fixed: Answers = {
  'GET /app/pay/configList': data(channels),
  'GET /app/pay/discountTitleList': data([discount]),
  'POST /app/pay/taiFung/sign': text('sandbox-signature'),
  'GET /app/express/order/payConfig': payment,
  'GET /app/livery/payConfig': payment,
  'GET /app/life/pay/payConfig': payment,
  'GET /app/pointsMallSaleOrder/payConfig': payment,
  'GET /app/material/saleOrder/payConfig': payment,
  'GET /app/charterBus/order/payConfig': payment,

  'GET /app/livery/queryBindCardList': data([]),
  'POST /app/livery/bindingCard': data({ url: BANK, preContractId: 'sandbox-contract', sign: 'sandbox-signature' }),
  'POST /app/livery/unbindCard': done,
  'POST /app/livery/setPriority': done,
  'GET /app/livery/getICBCSignWithHoldData': data(signing),
  'GET /app/livery/queryUserSignICBCWithHold': done,
}
