import { locale } from '@/locale'

const isPlainRecord = (value: unknown): value is Record<string, unknown> =>
  Object.prototype.toString.call(value) === '[object Object]'

/** A number is never empty. true and false always are. */
export function isNotEmpty(value: unknown): boolean {
  if (typeof value === 'number') return !Number.isNaN(value)
  if (typeof value === 'string' || Array.isArray(value)) return value.length > 0
  return isPlainRecord(value) && Object.keys(value).length > 0
}

type Field<Row, Key> = Key extends keyof Row ? Row[Key] : string

/**
 * The text of the row that stands for a code: its `textKey` field, which is a message key by default. Empty if there is
 * no such row.
 */
export function getArrayText<Row extends object, Key extends string = 'i18n'>(
  list: readonly Row[] | null | undefined,
  value: unknown,
  textKey = 'i18n' as Key,
  valueKey = 'value',
): Field<Row, Key> | '' {
  if (!Array.isArray(list) || value === null || value === undefined) return ''
  // Compared loosely, because back ends send a code as a number or as a text.
  const row = (list as Record<string, unknown>[]).find((candidate) => candidate[valueKey] == value)
  return (row?.[textKey] ?? '') as Field<Row, Key> | ''
}

/** The field in the display language, or the traditional Chinese one if that is empty. */
export function getLanguageText(
  record: object | null | undefined,
  hantKey = 'zh-Hant',
  hansKey = 'zh-Hans',
  enKey = 'en',
): string | 0 {
  if (!isPlainRecord(record)) return 0
  const key = { 'zh-Hant': hantKey, 'zh-Hans': hansKey, en: enKey }[locale.value]
  return (record[key] || record[hantKey] || '') as string
}

/** Texts with two digits for a picker's column, from `from` to `to`. */
export function createNum(from = 0, to = 60, step = 1): string[] {
  return Array.from({ length: Math.floor((to - from) / step) + 1 }, (_, index) =>
    String(from + index * step).padStart(2, '0'),
  )
}

/** The number of characters that stay in front, and of those that are hidden after them. */
function phoneMask(length: number, areaCode: string): [shown: number, hidden: number] {
  if (['00853', '00852'].includes(areaCode)) return [2, 2]
  if (length < 3) return [length, 0]
  if (length < 5) return [2, 1]
  if (length < 8) return [2, 2]
  return length < 11 ? [3, 3] : [3, 4]
}

export function hidePhone(phone: string | null | undefined, areaCode = '0086'): string {
  if (!phone) return ''
  const [shown, hidden] = phoneMask(phone.length, areaCode)
  return phone.slice(0, shown) + '*'.repeat(hidden) + phone.slice(shown + hidden)
}

/** An identity card's number with its first and last two characters only. */
export function hideCrad(cardNo: string | null | undefined): string {
  if (!cardNo || cardNo.length < 8 || cardNo.length > 20) return ''
  return cardNo.slice(0, 2) + '*'.repeat(cardNo.length - 4) + cardNo.slice(-2)
}
