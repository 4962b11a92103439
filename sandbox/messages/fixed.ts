import type { Conversation, MessageTemplate } from '../../src/common/api/chat'
import type { NoticeItem, NoticeUnreadCount } from '../../src/common/api/notice'
import { type Answers, data, done, list, picture, time } from '../fixed'

const greeting: Conversation = {
  id: 1,
  batchNo: 'D3001',
  telecallOrderNo: 'D3001',
  messageType: 0,
  messageTw: '我到了，在對面的巴士站等您。',
  messageCn: '我到了，在对面的巴士站等您。',
  messageEn: "I'm here, at the bus stop across the street.",
  originalMessage: '我到了，在對面的巴士站等您。',
  receiverType: 1,
  isRead: 1,
  createTime: time(-2),
  driverName: '陳師傅',
  driverHeadFileUrl: [picture('driver/cap')],
  passengerHeadFileUrl: [],
  orderStatus: 150,
  unreadCount: 0,
}

const phrase = (id: number, hant: string, hans: string, en: string): MessageTemplate => ({
  id,
  isCommon: 1,
  messageType: 0,
  messageTw: hant,
  messageCn: hans,
  messageEn: en,
  originalMessage: hant,
})

const notice: NoticeItem = {
  id: 1,
  type: 2,
  title: '颱風期間的服務安排',
  subhead: '八號風球懸掛期間，電召服務會暫停。',
  content: encodeURIComponent('<p>八號風球懸掛期間，電召服務會暫停；除下後一小時內恢復。</p>'),
  status: 1,
  createTime: time(-3),
}

export const fixed: Answers = {
  'GET /app/passenger/bizRideOrderMessage/list': list([greeting]),
  'GET /app/passenger/bizRideOrderMessage/getOrderMessage/:orderNo': data([greeting]),
  'POST /app/passenger/bizRideOrderMessage/send': done,
  'DELETE /app/passenger/bizRideOrderMessage/withdraw/:id': done,
  'DELETE /app/passenger/bizRideOrderMessage/clearUnRead': done,
  'DELETE /app/passenger/bizRideOrderMessage/:batchNo': done,
  'GET /app/passenger/bizRideOrderMessage/getUnReadCount': data(0),
  'GET /app/passenger/bizMessageTemplate/list': list([
    phrase(1, '我已到達上車點。', '我已到达上车点。', "I'm at the pick-up point."),
    phrase(2, '請稍等，我馬上到。', '请稍等，我马上到。', "Please wait, I'll be right there."),
  ]),
  'POST /app/passenger/bizMessageTemplate/add': done,
  'DELETE /app/passenger/bizMessageTemplate/:id': done,

  'GET /app/notice/unread/count': data<NoticeUnreadCount>({
    orderNum: 0,
    preferNum: 0,
    serviceNum: 0,
    platformNum: 0,
    totalNum: 0,
  }),
  'GET /app/notice/order/list': list([]),
  'GET /app/notice/service/list': list(({ type }) => (type === '2' ? [notice] : [])),
  'GET /app/notice/service/:id': data(notice),
  'POST /app/notice/setRead': done,
}
