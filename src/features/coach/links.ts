import { getBaseUrl } from '@/common/env'
import { goWebview } from '@/common/opening/openPages'
import { locale } from '@/locale'
import { navigateTo, pageUrl } from '@/shell/navigation'
import type { Leg } from './journey'

export const GUIDE = { timetable: 0, stations: 1, process: 2 } as const

export const openGuide = (type: number, data?: Leg) => navigateTo(pageUrl('/pages/HkMacao/guide', { type, data }))

export const rulesOrInstructions = (name: 'refundNotice' | 'passengerRegulations') =>
  goWebview(pageUrl(`${getBaseUrl('tolvik_doc_url')}/${name}`, { lang: locale.value }))
