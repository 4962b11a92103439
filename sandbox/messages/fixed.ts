/*
 * Gives fixed replies to the notice calls: nothing unread, no order notices and one service
 * notice, which is listed only for type 2.
 */
import type { NoticeItem, NoticeUnreadCount } from '../../src/common/api/notice'
import { type Answers, data, done, list, time } from '../fixed'

/**
 * The content is HTML in URI encoding, so a reader has to decode it before showing it.
 */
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
