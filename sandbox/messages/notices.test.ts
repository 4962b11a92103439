/*
 * Checks notices and feedback through the back end's calls, with a fresh world and passenger for
 * each test. Time passes only where a test moves the sandbox's clock, so delays such as the ten
 * seconds before a reply need no waiting. Reading the inbox has effects of its own, which is why
 * the order of the requests matters in these tests.
 */
import { beforeEach, expect, it } from 'vitest'
import type { NoticeItem } from '../../src/common/api/notice'
import { askAs, passengerWith } from '../../tests/back-end'
import { WRONG_CODE } from '../account/sms'
import { MINUTE, SECOND, setClock } from '../clock'
import { allOrders, bookPayment } from '../order/book'
import type { Customer } from '../passengers'
import { sampleRide } from '../ride/samples'
import { resetWorld } from '../world'

let passenger: Customer
beforeEach(() => {
  resetWorld()
  passenger = passengerWith('66881234')
})

const ask = (path: string, body?: object, by = passenger, method?: string) => askAs(by, path, body, method)
const noticesAt = async (path: string): Promise<NoticeItem[]> => (await ask(`notice/${path}`)).rows
/**
 * The numbers come in the order of the reply's fields: orders, benefits, service, platform and the
 * total.
 */
const counts = async () => Object.values((await ask('notice/unread/count')).data)

it('counts what is unread as one notice, a category and all are read', async () => {
  expect(await counts()).toEqual([2, 1, 1, 1, 5])
  const [{ id } = { id: 0 }] = await noticesAt('order/list?status=0')
  const stranger = passengerWith('66880000')
  // Another passenger can't mark this notice, and the counts below show that it was still unread
  // until its owner did so.
  expect((await ask('notice/setRead', { customNote: '3', id }, stranger)).code).toBe(500)
  await ask('notice/setRead', { customNote: '3', id })
  await ask('notice/setRead', { customNote: '2' })
  // One order notice and the only service notice are read, so 5 becomes 3.
  expect(await counts()).toEqual([1, 1, 0, 1, 3])
  await ask('notice/setRead', {})
  expect(await counts()).toEqual([0, 0, 0, 0, 0])
})

it('has a notice of each order type, and of one that nobody knows', async () => {
  // The request names no status, which brings in the past orders, and the large page keeps them
  // all in one reply.
  const types = (await noticesAt('order/list?pageSize=99')).map(({ orderType }) => orderType!)
  expect(types.sort((one, other) => one - other).join(' ')).toBe('1 2 3 4 5 7 8 9 10 11 12 13 14 15 16 17 19 20')
})

it('opens the orders of old notices, which are in no list and keep no account from being closed', async () => {
  const { dataId } = (await noticesAt('order/list?pageSize=99')).find(({ orderType }) => orderType === 4)!
  expect((await ask(`express/order/${dataId}`)).data.status).toBe(30)
  // The order could be opened just above, yet it isn't among the passenger's orders.
  expect(allOrders()).toEqual([])
  expect((await ask('material/saleOrder/saleHisOrder')).rows).toEqual([])
  // Getting the message about the wrong code shows that no open order stopped the closing earlier.
  expect((await ask('customer/closeAccount', { code: 'wrong' }, passenger, 'DELETE')).msg).toBe(WRONG_CODE)
})

it('tells of a ride as it goes', async () => {
  await ask('notice/setRead', {})
  const ride = sampleRide(passenger)
  setClock({ jump: 30 * MINUTE })
  // Called for its effect, not its result: the inbox is read after the jump and before the payment
  // is booked.
  await counts()
  bookPayment(ride)
  const told = await noticesAt('order/list?status=0')
  // The newest notice comes first, so the ride reads backwards from payment to acceptance.
  expect(told.map(({ title }) => title)).toEqual(['支付成功', '行程已結束', '司機已到達', '司機已接單'])
})

/**
 * Valid as it stands. The refusal cases below each change or add one field, so that this field is
 * the cause.
 */
const feedback = { content: '很好', feedbackType: 9, feedbackBizType: 1, fileIds: '' }

it('answers feedback after ten seconds, with a notice that finds the reply', async () => {
  await ask('feedback/submit', feedback)
  // After 8 seconds there must be no reply yet; the 2 seconds added below reach exactly ten.
  setClock({ jump: 8 * SECOND })
  expect((await ask('feedback/list')).data[0].replyContent).toBeUndefined()
  setClock({ jump: 2 * SECOND })
  const [{ id, replyTime }] = (await ask('feedback/list')).data
  // The notice carries the id of the feedback and the time of the reply, not the time of this
  // request.
  expect((await noticesAt('service/list?type=4'))[0]).toMatchObject({ bizId: id, createTime: replyTime, status: 0 })
})

it.each([{ content: '' }, { fileIds: '7001,' }, { fileIds: '1' }, { parentId: 1 }, { parentId: 999 }])(
  'refuses feedback with %j',
  async (fault) => expect((await ask('feedback/submit', { ...feedback, ...fault })).code).toBe(500),
)
