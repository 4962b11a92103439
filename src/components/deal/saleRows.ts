import type { SaleListItem } from '@/common/api/deals'
import { getAssetsCache } from '@/common/phone/savedFiles'
import { momentOf, nowBy, strToDate } from '@/common/time/date'

/** A deal as its card shows it. Times left are in milliseconds, counted from the phone's time `countedAt` on. */
export type SaleRow = SaleListItem & Countdowns
type Countdowns = {
  countedAt?: number
  isStartBack?: boolean
  startBackTime?: number
  isEndBack?: boolean
  endBackTime?: number
}

const PICTURES = ['saleFileIdsUrl', 'boothFileIdsUrl', 'flashFileIdsUrl'] as const

/** The milliseconds until `end`, once `from` has come. */
function timeLeft(now: number, flag: unknown, from?: string, end?: string): number | undefined {
  if (Number(flag) !== 1 || !from || !end || now < strToDate(from).getTime()) return undefined
  const left = strToDate(end).getTime() - now
  return left >= 0 ? left : undefined
}

/** The countdowns to the begin and to the end of a sale. */
export function withCountdowns<Row extends Partial<SaleListItem>>(row: Row): Row & Countdowns {
  const now = nowBy(row.timestamp ? momentOf(row.timestamp) : NaN)
  const untilBegin = timeLeft(now, row.isPreheat, row.preheatTime, row.saleBeginTime)
  const untilEnd = timeLeft(now, row.isRemindClose, row.remindTime, row.saleEndTime)
  return {
    ...row,
    countedAt: Date.now(),
    ...(untilBegin !== undefined && { isStartBack: true, startBackTime: untilBegin }),
    ...(untilEnd !== undefined && { isEndBack: true, endBackTime: untilEnd }),
  }
}

/** If the card's picture has been saved on the phone, it comes from there. */
async function withSavedPicture(row: SaleRow): Promise<SaleRow> {
  const field = PICTURES.find((name) => row[name]?.[0])
  if (!field) return row
  const [first, ...others] = row[field]!
  return { ...row, [field]: [await getAssetsCache(first!, 'list', row.id), ...others] }
}

/**
 * Prepares a page of deals before a list shows them. An answer without code 200 has no rows, and the list stays as it
 * is.
 */
export async function prepareSaleRows<Answer extends { code: number; rows?: SaleListItem[] }>(
  answer: Answer,
): Promise<Omit<Answer, 'rows'> & { rows: SaleRow[] }> {
  if (answer.code !== 200) return Promise.reject(answer)
  const rows = (answer.rows ?? []).map(withCountdowns)
  return { ...answer, rows: await Promise.all(rows.map(withSavedPicture)) }
}

/** The same row without the countdown that has run out. */
export function withoutCountdown(
  rows: readonly SaleRow[],
  kind: 'start' | 'end',
  { id }: Pick<SaleRow, 'id'>,
): SaleRow[] {
  const change = kind === 'start' ? { isStartBack: false, startBackTime: 0 } : { isEndBack: false, endBackTime: 0 }
  return rows.map((row) => (row.id === id ? { ...row, ...change } : row))
}
