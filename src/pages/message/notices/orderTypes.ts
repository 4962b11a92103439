import type { NoticeItem } from '@/common/api/notice'
import { getBaseUrl } from '@/common/env'
import { TAXI_KINDS } from '@/features/ride/kinds'
import { RIDE_PAGE } from '@/features/ride/link'
import { t } from '@/locale'
import { pageUrl } from '@/shell/address'

/** A page of the app, or a web page that needs the passenger's token. */
export type Target = { page: string } | { web: string }
type OrderKind = { types: number[]; icon: string; label: string[]; target: (notice: NoticeItem) => Target }

const orderPage =
  (path: string) =>
  ({ orderId }: NoticeItem) => ({ page: pageUrl(path, { orderId }) })
const travelPage =
  (path: string, appTitle: string) =>
  ({ orderId }: NoticeItem) => ({ web: pageUrl(`${getBaseUrl('travel_url')}${path}`, { orderId, appTitle }) })

const CHARTER = travelPage('/pages/oderGoods/index', '旅游包车')
const TRANSFER = travelPage('/pages/oderGoods/index', '接送机')
const SPECIAL = travelPage('/pages/specialOrder/index', '订单详情')

const car = (key: string) => ({ icon: '/static/images/travel/carIcon.png', label: ['travelCar', key] })
const flight = (key: string) => ({ icon: '/static/images/travel/flyIcon.png', label: ['charterFlight', key] })

const KINDS: OrderKind[] = [
  {
    types: TAXI_KINDS,
    icon: '/static/images/TaxiLogo.png',
    label: ['callTaxi'],
    target: ({ dataId, orderId }) => ({ page: pageUrl(RIDE_PAGE, { info: { liveryId: dataId, orderId } }) }),
  },
  {
    types: [4, 5],
    icon: '/static/images/HkMacaoLogo.png',
    label: ['HKMOExpress'],
    target: ({ dataId }) => ({ page: pageUrl('/pages/order/general/expressLine', { orderId: dataId }) }),
  },
  {
    types: [8],
    icon: '/static/images/purchaseLogo.png',
    label: ['life'],
    target: orderPage('/pages/order/groupPurchase/groupPurchase'),
  },
  {
    types: [9],
    icon: '/static/images/message/shop.png',
    label: ['shop'],
    target: orderPage('/pagesMall/pages/order/detail'),
  },
  { types: [10], ...car('areaCar'), target: CHARTER },
  { types: [11], ...car('timeCar'), target: CHARTER },
  { types: [19], ...car('crossCar'), target: CHARTER },
  { types: [12], ...flight('pickUp'), target: TRANSFER },
  { types: [13], ...flight('transportation'), target: TRANSFER },
  { types: [14, 15, 20], ...car('timeCar'), target: SPECIAL },
  { types: [16, 17], ...flight('transportation'), target: SPECIAL },
]

const kindOf = ({ orderType }: NoticeItem) => KINDS.find(({ types }) => types.includes(Number(orderType)))

/** Icon and label of an order notice. If this release doesn't know the order's type, it has neither. */
export function getIconTitle(notice: NoticeItem): { icon?: string; label: string } {
  const { icon, label = [] } = kindOf(notice) ?? {}
  return { icon, label: label.map((key) => t(`message.messageList.${key}`)).join('-') }
}

export const targetOf = (notice: NoticeItem) => kindOf(notice)?.target(notice)
