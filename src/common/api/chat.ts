import { del, get, type Id, type Page, type PageQuery, post } from './call'

/** A text in the three languages, and as it was written. */
export type MessageText = { messageTw: string; messageCn: string; messageEn: string; originalMessage: string }

export type RideOrderMessage = MessageText & {
  id: Id
  /** The conversation, named after the ride's `telecallOrderNo`. */
  batchNo: string
  telecallOrderNo: string
  /** 0 text, 1 picture, 2 voice, 3 video */
  messageType: 0 | 1 | 2 | 3
  messageTemplateId?: Id
  messageFileUrl?: string
  thumbnailUrl?: string
  /** 1 to the passenger, 2 to the driver */
  receiverType: 1 | 2
  isRead: 0 | 1
  createTime?: string | null
  driverName?: string
  driverHeadFileUrl?: string[]
  passengerHeadFileUrl?: string[]
}

/** The latest message of a ride, with the state of its conversation. */
export type Conversation = RideOrderMessage & { orderStatus: number; unreadCount: number }

/** `isCommon` 1 is one of the system's phrases, 0 the passenger's own. */
export type MessageTemplate = MessageText & { id: Id; isCommon: 0 | 1; messageType: 0 }

export type NewMessage =
  | (MessageText & { messageType: 0 })
  | { messageType: 0; messageTemplateId: Id; originalMessage: string }
  /** The id of the uploaded picture. */
  | { messageType: 1; messageTw: Id }

type NewestMessage = { newestId?: Id; messageCount: number; isRead?: 0 | 1 }

export const bizRideOrderMessageList = get<(query: PageQuery) => Page<Conversation>>(
  '/app/passenger/bizRideOrderMessage/list',
)
/** All messages of a ride, oldest first. */
export const bizRideOrderMessageGetOrderMessage = get<
  (orderNo: string, held?: NewestMessage) => RideOrderMessage[] | null
>('/app/passenger/bizRideOrderMessage/getOrderMessage/:orderNo')
export const bizRideOrderMessageSend = post<(body: NewMessage & { telecallOrderNo: string }) => void>(
  '/app/passenger/bizRideOrderMessage/send',
)
export const bizRideOrderMessageWithdraw = del<(id: Id) => void>('/app/passenger/bizRideOrderMessage/withdraw/:id')
export const bizRideOrderMessageDel = del<(batchNo: string) => void>('/app/passenger/bizRideOrderMessage/:batchNo')

export const bizRideOrderMessageGetUnReadCount = get<() => number>('/app/passenger/bizRideOrderMessage/getUnReadCount')
export const bizRideOrderMessageUnreadInfo = get<
  (batchNo: string) => { unReadCount: number; lastUnReadMessage?: RideOrderMessage | null }
>('/app/passenger/bizRideOrderMessage/unreadInfo/:batchNo')
export const bizRideOrderMessageClearUnRead = del<() => void>('/app/passenger/bizRideOrderMessage/clearUnRead')

const templates = get<(query: Partial<PageQuery>) => Page<MessageTemplate>>('/app/passenger/bizMessageTemplate/list')
export const bizMessageTemplateList = (query: Partial<PageQuery> = { pageSize: 999 }) => templates(query)
export const bizMessageTemplateAdd = post<(body: MessageText & { isCommon: 0; messageType: 0 }) => void>(
  '/app/passenger/bizMessageTemplate/add',
)
export const bizMessageTemplateDel = del<(id: Id) => void>('/app/passenger/bizMessageTemplate/:id')
