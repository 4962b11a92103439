import type { PayChannel, PayDiscountTitle } from '../../src/common/api/pay'
import type { Calls } from '../business'
import { picture } from '../picture'
import { lacking, ok, refuseLacking } from '../reply'

type Texts = [hant: string, hans: string, en: string]

function channel(id: number, type: number, [hant, hans, en]: Texts, remark?: Texts): PayChannel {
  const icon = picture(id <= 3 ? 'pay/bank' : 'pay/wallet')
  return {
    id,
    type,
    name: hant,
    logo: icon,
    onlineNameHant: hant,
    onlineNameHans: hans,
    onlineNameEn: en,
    onlineRemarkHant: remark?.[0],
    onlineRemarkHans: remark?.[1],
    onlineRemarkEn: remark?.[2],
    onlinelFile: icon,
    noFeelNameHant: hant,
    noFeelNameHans: hans,
    noFeelNameEn: en,
    noFeelRemarkHant: remark?.[0],
    noFeelRemarkHans: remark?.[1],
    noFeelRemarkEn: remark?.[2],
    noFeelFile: icon,
  }
}

const channels = [
  channel(
    1,
    3,
    ['中國銀行', '中国银行', 'Bank of China'],
    ['服務由中國銀行澳門分行提供', '服务由中国银行澳门分行提供', 'Provided by Bank of China, Macau Branch'],
  ),
  channel(
    2,
    3,
    ['工銀澳門', '工银澳门', 'ICBC Macau'],
    ['支持工銀澳門借記卡及信用卡', '支持工银澳门借记卡及信用卡', 'Debit and credit cards of ICBC Macau'],
  ),
  channel(3, 3, ['大豐銀行', '大丰银行', 'Tai Fung Bank']),
  channel(4, 2, ['微信支付', '微信支付', 'WeChat Pay']),
  channel(7, 2, ['工銀微信', '工银微信', 'ICBC WeChat']),
]

const promotion: PayDiscountTitle = {
  payId: 2,
  discountTitleHant: '雙倍積分',
  discountTitleHans: '双倍积分',
  discountTitleEn: 'Double points',
  discountContentHant: '每日首筆，滿 30 元可享',
  discountContentHans: '每日首笔，满 30 元可享',
  discountContentEn: 'First payment of the day, from MOP 30',
}

/** Pay types 1 and 2 belong to the channels 2 and 1. */
export const payTypeOf = (channelId: number) => (channelId === 1 ? 2 : channelId === 2 ? 1 : channelId)
export const channelOf = (payType: number) => channels.find(({ id }) => payTypeOf(id) === payType)

export const channelCalls: Calls = (api) => {
  api.get('/prod-api/app/pay/configList', (context) => ok(context, channels))
  api.get('/prod-api/app/pay/discountTitleList', (context) => {
    const missing = lacking(context.req.query(), ['payType'])
    return missing ? refuseLacking(context, missing) : ok(context, [promotion])
  })
}
