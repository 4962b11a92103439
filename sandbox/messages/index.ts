/*
 * Lists a passenger's notices, counts the unread ones, opens single ones and marks them as read.
 * Every call gets them from inboxOf, which first brings in what is due, such as replies to
 * feedback and news of payments. Notices thus come about when someone asks for them, and a new
 * source of notices has to be called there before the list is read.
 */
import type { Context } from 'hono'
import type { NoticeUnreadCount } from '../../src/common/api/notice'
import type { Business, Calls } from '../business'
import { threadsOf } from '../feedback/threads'
import { type Customer, forPassenger } from '../passengers'
import { bodyOf, ok, pageOf, refuse, refuseLacking, rows } from '../reply'
import { BENEFITS, ORDERS, PLATFORM, SERVICE, noticesOf, shownNotice } from './notices'
import { tellOfPayments } from './payments'
import { seedNotices, seedPastOrders } from './seed'

const NO_SUCH_NOTICE = '消息不存在'

/** The passenger's notices of one category, or of all. */
function inboxOf(passenger: Customer, type?: unknown) {
  seedNotices(passenger)
  // Reading the threads brings the notices of replies to earlier feedback.
  threadsOf(passenger)
  tellOfPayments(passenger)
  // Without a type all notices pass. Number is needed because setRead passes on the text from the
  // body, such as '3'.
  return noticesOf(passenger.id).filter(({ told }) => type === undefined || told.type === Number(type))
}

/**
 * The status is filtered before paging, so the total sent along counts all matches and not just
 * this page.
 */
function list(context: Context, passenger: Customer, type: number) {
  const status = context.req.query('status')
  const found = inboxOf(passenger, type)
    .map(shownNotice)
    .filter((notice) => !status || String(notice.status) === status)
  return rows(context, pageOf(context, found), found.length)
}

const calls: Calls = (api) => {
  api.get(
    '/prod-api/app/notice/unread/count',
    forPassenger((context, passenger) => {
      const unread = inboxOf(passenger).filter(({ isRead }) => !isRead)
      const countOf = (type: number) => unread.filter(({ told }) => told.type === type).length
      return ok(context, {
        orderNum: countOf(ORDERS),
        preferNum: countOf(BENEFITS),
        serviceNum: countOf(SERVICE),
        platformNum: countOf(PLATFORM),
        totalNum: unread.length,
      } satisfies NoticeUnreadCount)
    }),
  )
  api.get(
    '/prod-api/app/notice/order/list',
    forPassenger((context, passenger) => {
      // Past orders are added only when the list is asked for without a status, so a request for
      // unread notices alone doesn't bring them in. It has to happen before `list` reads the
      // inbox.
      if (!context.req.query('status')) seedPastOrders(passenger)
      return list(context, passenger, ORDERS)
    }),
  )
  api.get(
    '/prod-api/app/notice/service/list',
    forPassenger((context, passenger) => {
      const type = Number(context.req.query('type'))
      // A missing type becomes NaN and is refused. So is the type of order notices, which have
      // their own call.
      return [BENEFITS, SERVICE, PLATFORM].includes(type)
        ? list(context, passenger, type)
        : refuseLacking(context, 'type')
    }),
  )
  api.get(
    '/prod-api/app/notice/service/:id',
    forPassenger((context, passenger) => {
      const notice = inboxOf(passenger).find(({ id }) => id === Number(context.req.param('id')))
      // An order notice counts as not found here, even if it is the passenger's own.
      return notice && notice.told.type !== ORDERS ? ok(context, shownNotice(notice)) : refuse(context, NO_SUCH_NOTICE)
    }),
  )
  api.post(
    '/prod-api/app/notice/setRead',
    forPassenger(async (context, passenger) => {
      const { customNote, id } = await bodyOf<{ customNote: string; id: number }>(context)
      // An empty body means all notices, `customNote` alone one category, and an `id` a single
      // notice. Another passenger's id finds nothing, because only this passenger's inbox is
      // searched.
      const meant = inboxOf(passenger, customNote).filter((notice) => id === undefined || notice.id === Number(id))
      // Marking a category without notices is fine; only an id that finds nothing is refused.
      if (id !== undefined && meant.length === 0) return refuse(context, NO_SUCH_NOTICE)
      for (const notice of meant) notice.isRead = true
      return ok(context)
    }),
  )
}

export default { title: 'Notices', calls } satisfies Business
