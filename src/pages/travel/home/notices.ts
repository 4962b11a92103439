import type { AppNotice } from '@/common/api/notice'
import type { NoticeTime } from '@/components/notice-model/hiding'
import { decode } from '@/shell/address'

/** A notice for the dialog, as plain text (1) or rich text (2). */
export type ShownNotice = AppNotice & { renderType: 1 | 2 }

const TEXTS = ['contentZhHant', 'contentZhHans', 'contentEn'] as const

/** Whether a text is rich text, which comes URI-encoded. */
function isEncoded(text: string | undefined): boolean {
  try {
    return !!text && text.includes('%') && decodeURI(text) !== text
  } catch {
    return false
  }
}

export function detailDecode(notice: AppNotice): ShownNotice {
  if (!isEncoded(notice.contentZhHant)) return { ...notice, renderType: 1 }
  const texts = Object.fromEntries(TEXTS.map((name) => [name, decode(notice[name] ?? '')]))
  return { ...notice, ...texts, renderType: 2 }
}

/**
 * The notices that aren't hidden now, and the times until which others stay hidden. Times of notices that no longer
 * exist are dropped.
 */
export function sortNotices(
  rows: readonly AppNotice[],
  stored: unknown,
  now: number,
): { shown: ShownNotice[]; hidden: NoticeTime[] } {
  const times = Array.isArray(stored) ? (stored as NoticeTime[]) : []
  const hidden = times.filter(({ id, time }) => time >= now && rows.some((row) => row.id === id))
  const shown = rows.filter((row) => !hidden.some(({ id }) => id === row.id))
  return { shown: shown.map(detailDecode), hidden }
}
