import type { NoticeItem } from '../../src/common/api/notice'
import { now, timeText } from '../clock'
import { slice } from '../world'

export const [BENEFITS, SERVICE, ORDERS, PLATFORM] = [1, 2, 3, 4]

export type Told = Omit<NoticeItem, 'id' | 'status' | 'createTime'>
/** `at` is a moment of the world's clock. */
export type Notice = { id: number; customerId: number; at: number; isRead: boolean; told: Told }

const notices = slice<Notice[]>('notices', () => [])

export function notify(customerId: number, told: Told, { at = now(), isRead = false } = {}) {
  notices().push({ id: notices().length + 1, customerId, at, isRead, told })
}

/** A passenger's notices, newest first. */
export const noticesOf = (customerId: number) =>
  notices()
    .filter((notice) => notice.customerId === customerId)
    .sort((one, other) => other.at - one.at || other.id - one.id)

export const shownNotice = ({ id, at, isRead, told }: Notice): NoticeItem => ({
  ...told,
  id,
  status: isRead ? 1 : 0,
  createTime: timeText(at),
})

/** The text of an order notice as HTML. It is encoded, since anybody can have named a place. */
export const paragraphs = (...lines: string[]) =>
  lines.map((line) => `<p>${line.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`)}</p>`).join('')
