import { get, type Id, post, type Value } from './call'

/** A channel has a name for each language, and other names for senseless payment than for online payment. */
export type PayChannel = {
  /** 1 Bank of China, 2 ICBC, 3 Tai Fung, 4 WeChat, 5 Alipay, 7 ICBC WeChat */
  id: number
  /** 1 senseless payment, 2 online payment, 3 both */
  type: number
  name?: string
  remark?: string
  logo?: string
  onlineNameHant: string
  onlineNameHans: string
  onlineNameEn: string
  onlineRemarkHant?: string
  onlineRemarkHans?: string
  onlineRemarkEn?: string
  onlinelFile: string
  noFeelNameHant?: string
  noFeelNameHans?: string
  noFeelNameEn?: string
  noFeelRemarkHant?: string
  noFeelRemarkHans?: string
  noFeelRemarkEn?: string
  noFeelFile?: string
}

export type PayDiscountTitle = {
  /** a channel's `id` */
  payId: number
  discountTitleHant: string
  discountTitleHans: string
  discountTitleEn: string
  discountContentHant: string
  discountContentHans: string
  discountContentEn: string
}

export type PayConfigRequest = {
  orderId: Id
  payType: number
  orderType?: Value
  businessType?: string
  subBusinessType?: string
  orderCustomerCouponId?: Id
  payCustomerCouponId?: Id
  /** The address to which the bank's or wallet's page returns. */
  returnUrl?: string
}

type CoachPayRequest = { searchId: Id; searchType: number; search?: string } & Pick<
  PayConfigRequest,
  'orderType' | 'businessType' | 'payCustomerCouponId'
>

/** The data for opening a bank or wallet. Each kind of payment reads its own field. */
export type PayConfigResult = { guideUrl?: string; payOrderString?: unknown; result?: { prepayId: string } }

type PayCall = (request: PayConfigRequest) => PayConfigResult

const setting = get<(key: { id: string }) => void>('/app/config/configKey/:id')
/** The value comes as text in `msg`. */
export const configKey = ({ id }: { id: string }) => setting({ id })

const channels = '/app/pay/configList'
export const payConfigList = (query: object = {}, header?: Record<string, string>) =>
  get<(query: object) => PayChannel[]>(channels, { header })(query)
/** `payType`: 1 senseless, 2 online */
export const payDiscountTitleList =
  get<(query: { businessType?: string; payType: 1 | 2 }) => PayDiscountTitle[]>('/app/pay/discountTitleList')

/** The signature comes in `msg`. */
export const taiFungSign = post<(body: { prepayId: string }) => void>('/app/pay/taiFung/sign')

export const HkMacaoPayConfig = get<(request: CoachPayRequest) => PayConfigResult>('/app/express/order/payConfig')
export const callLiveryPayConfig = get<PayCall>('/app/livery/payConfig')
export const purchasePayConfig = get<PayCall>('/app/life/pay/payConfig')
export const carOrderPay = get<PayCall>('/app/life/pay/payConfig')
export const pointsMallSaleOrderPayConfig = get<PayCall>('/app/pointsMallSaleOrder/payConfig')
export const materialSaleOrderPayConfig = get<PayCall>('/app/material/saleOrder/payConfig')
