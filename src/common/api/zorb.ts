import { get, type Id, type Page, type PageQuery, type Value } from './call'

/** a value of ZORB_ORDER_STATUS_ARRAY */
export type ZorbStatus = 'UNPAID' | 'CANCELED' | 'PAID' | 'DELIVERED' | 'RECEIVED' | 'COMPLETED'
export type ZorbGoods = { title: string; skuCover: string; quantity: Value; price: Value }

export type ZorbOrderListItem = {
  id: Id
  status: ZorbStatus
  amount: Value
  createdTime: Value
  goodsList: ZorbGoods[]
}

export type ZorbOrder = Omit<ZorbOrderListItem, 'id'> & {
  zorbOrderId: string
  remark?: string
  address: Record<
    'provinceName' | 'cityName' | 'countyName' | 'streetName' | 'detailInfo' | 'userName' | 'telNumber',
    string
  >
}

export const getZorbOrderList =
  get<(query?: PageQuery & { status?: string }) => Page<ZorbOrderListItem>>('/app/life/zorb/pageZorbOrder')
export const getZorbOrderDetail = get<(id: Id) => ZorbOrder>('/app/life/zorb/detail/:id')
export const ZorbOrderConfirmReceipt = get<(id: Id) => void>('/app/life/zorb/confirmReceipt/:id', { changes: true })
export const getZorbOrderCancel = get<(id: Id) => void>('/app/life/zorb/cancelOrder/:id', { changes: true })
