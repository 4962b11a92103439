import type { Conversation, RideOrderMessage } from '@/common/api/chat'

/** Adds a new message to the rows. The message names neither driver nor ride, so its row keeps them. */
export function withMessage(rows: Conversation[], message: RideOrderMessage, unreadCount: number): Conversation[] {
  const merged = (row: Conversation) => ({
    ...row,
    ...message,
    driverName: message.driverName || row.driverName,
    driverHeadFileUrl: message.driverHeadFileUrl?.length ? message.driverHeadFileUrl : row.driverHeadFileUrl,
    orderStatus: row.orderStatus,
    unreadCount,
  })
  return rows.map((row) => (row.batchNo === message.batchNo ? merged(row) : row))
}
