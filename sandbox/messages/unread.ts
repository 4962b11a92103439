import type { MessageText, RideOrderMessage } from '../../src/common/api/chat'
import type { Button, Calls } from '../business'
import { timeText } from '../clock'
import { NO_SUCH_ORDER } from '../order/book'
import { forPassenger } from '../passengers'
import { ok, refuse } from '../reply'
import { idsOf, isAlive, rideByDispatchNumber, rides } from '../ride/rides'
import { slice } from '../world'

const words = (messageTw: string, messageCn: string, messageEn: string): MessageText => ({
  messageTw,
  messageCn,
  messageEn,
  originalMessage: messageTw,
})
const DRIVERS_WORDS = [
  words('前面有點塞車，請稍等。', '前面有点堵车，请稍等。', 'A little traffic ahead, please wait.'),
  words('我到了，在對面的巴士站等您。', '我到了，在对面的巴士站等您。', "I'm here, at the bus stop across the street."),
]

/** What drivers have written, the oldest first. */
const chat = slice('chat', () => ({ messages: [] as RideOrderMessage[] }))
const unreadOf = (batchNo?: string) => chat().messages.filter((one) => one.batchNo === batchNo && !one.isRead)

export const unreadCalls: Calls = (api) => {
  api.get(
    '/prod-api/app/passenger/bizRideOrderMessage/unreadInfo/:batchNo',
    forPassenger((context, passenger) => {
      const batchNo = context.req.param('batchNo')
      if (rideByDispatchNumber(batchNo)?.customerId !== passenger.id) return refuse(context, NO_SUCH_ORDER)
      const unread = unreadOf(batchNo)
      return ok(context, { unReadCount: unread.length, lastUnReadMessage: unread.at(-1) ?? null })
    }),
  )
}

export const driverWrites: Button = {
  name: 'messages.driverWrites',
  title: "The newest ride's driver writes",
  press(passenger) {
    const ride = rides.of(passenger).find((one) => isAlive(one) && one.detail.hasDriver)
    if (!ride) return
    const { telecallOrderNo } = idsOf(ride)
    const { messages } = chat()
    messages.push({
      ...DRIVERS_WORDS[unreadOf(telecallOrderNo).length % DRIVERS_WORDS.length]!,
      id: messages.length + 1,
      batchNo: telecallOrderNo,
      telecallOrderNo,
      messageType: 0,
      receiverType: 1,
      isRead: 0,
      createTime: timeText(),
    })
  },
}
