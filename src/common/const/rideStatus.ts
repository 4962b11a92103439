/**
 * The states of a radio-call taxi order. They have a file of their own because the taxi map needs them, but none of the
 * other tables.
 */
export const ORDER_STATUS = {
  submitSuccess: 100,
  release: 105,
  noReply: 106,
  responded: 110,
  appointmentSuccess: 115,
  appointmentFail: 120,
  orderSent: 125,
  waiting: 130,
  receiving: 135,
  underway: 140,
  unpaid: 145,
  finish: 150,
  cancel: 155,
  closed: 160,
} as const
