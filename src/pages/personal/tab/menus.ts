import type { FunctionPageConfig } from '@/common/api/partner'
import type { UserInfo } from '@/common/api/passenger'
import { goAppNextPage, goWebview } from '@/common/opening/openPages'
import { getLanguageText } from '@/common/text/text'
import { t } from '@/locale'
import { navigateTo } from '@/shell/navigation'
import { goPage, openMerchantShop } from './links'

export type MenuEntry = { label: string; icon: string; open: () => unknown }
type DeveloperPage = { label: string; url: string; needToken?: boolean }

/** Reads a list from a JSON text. Any other text counts as an empty list. */
export function readList<Row>(text: string | undefined): Row[] {
  try {
    const rows: unknown = JSON.parse(text ?? '')
    return Array.isArray(rows) ? rows : []
  } catch {
    return []
  }
}

function developerEntries(phone?: string): MenuEntry[] {
  const developerPhones = (import.meta.env.VITE_DEVELOPER_PHONES ?? '').split(/[\s,]+/)
  if (!phone || !developerPhones.includes(phone)) return []
  const developerPages = readList<DeveloperPage>(import.meta.env.VITE_DEVELOPER_PAGES)
  const icon = '/static/images/person/menu_developer.png'
  return [
    { label: 'h5测试', icon, open: () => goPage('activity') },
    ...developerPages.map(({ label, url, needToken }) => ({ label, icon, open: () => goWebview(url, needToken) })),
    { label: '地图功能测试', icon, open: () => navigateTo('/pages/mapTest') },
  ]
}

const entry = (key: string, icon: string, open: () => unknown): MenuEntry => ({ label: t(key), icon, open })

export function functionEntries({ roleType, phone }: Partial<UserInfo> = {}): MenuEntry[] {
  const shop = entry('mine.mine.business', '/static/images/person/menu_shop.png', () => openMerchantShop(roleType))
  return [
    entry('mine.mine.payment', '/static/images/person/menu_payment.png', () => goPage('senSelessPayment')),
    entry('mine.mine.address', '/static/images/person/menu_address.png', () => goPage('setAddress')),
    entry('mine.mine.feedback', '/static/images/person/menu_feedback.png', () => goPage('feedback')),
    entry('mine.mine.itinerary', '/static/images/person/menu_itinerary.png', () => goPage('itinerary')),
    ...([1, 2].includes(Number(roleType)) ? [shop] : []),
    ...developerEntries(phone),
  ]
}

export const joinUsEntry = (row: FunctionPageConfig): MenuEntry => ({
  label: getLanguageText(row, 'showNameZhHant', 'showNameZhHans', 'showNameEn') || '',
  icon: row.iconUrl,
  open: () => goAppNextPage(row.linkUrl ?? ''),
})
