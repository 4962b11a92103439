import { type NoticeUnreadCount, noticeOrderList, noticeServiceList } from '@/common/api/notice'

export const [BENEFITS, SERVICE, ORDERS, PLATFORM] = [1, 2, 3, 4] as const

export type NoticeCategory = { type: number; count: keyof NoticeUnreadCount; title: string; icon: string }

/** The categories in the order of the messages tab. */
// prettier-ignore
export const CATEGORIES: NoticeCategory[] = [
  { type: ORDERS, count: 'orderNum', title: 'message.message.message3', icon: '/static/images/message/order.png' },
  { type: BENEFITS, count: 'preferNum', title: 'message.message.message1', icon: '/static/images/message/benefit.png' },
  { type: SERVICE, count: 'serviceNum', title: 'message.message.message2', icon: '/static/images/message/service.png' },
  { type: PLATFORM, count: 'platformNum', title: 'message.message.message4', icon: '/static/images/message/pingtai.png' },
]

export const categoryOf = (type: unknown) => CATEGORIES.find((category) => category.type === Number(type))

export const noticesOf = (type: number, query: Parameters<typeof noticeOrderList>[0]) =>
  type === ORDERS ? noticeOrderList(query) : noticeServiceList({ ...query, type })
