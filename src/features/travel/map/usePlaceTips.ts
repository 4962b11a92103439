import { nextTick, ref } from 'vue'
import { type AddressLabel, getSearchAddressLabelList } from '@/common/api/signIn'
import { remembering } from '@/common/loading/remembering'
import { useNewest } from '@/common/loading/useNewest'
import { useTurn } from '@/common/showing/useTurn'
import { getLocaleLang } from '@/locale'
import { currentPage } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import type { ShowNotice } from '../records'
import type { TravelState } from '../state'
import type { Pin } from './usePin'

const MINUTE = 60_000
const MUTED_MINUTES = 5
const FIELDS = {
  'zh-Hant': ['keyTextHant', 'tipsTextHant'],
  'zh-Hans': ['keyTextHans', 'tipsTextHans'],
  en: ['keyTextEn', 'tipsTextEn'],
} as const

/** The tip about stopping at a place, from the first label whose text is part of the place's name. */
export function tipFor(title: string, labels: readonly AddressLabel[], language: keyof typeof FIELDS): string {
  const [key, tip] = FIELDS[language]
  return labels.find((label) => label[key] && title.includes(label[key]))?.[tip] ?? ''
}

/** Tips about places with special rules for taxis. */
export function usePlaceTips(
  { addressDetails, store }: TravelState,
  { pinStands }: Pin,
  showNoticeModal: ShowNotice,
  hasDialog: () => boolean,
) {
  const awaitTurn = useTurn()
  const isShowBusTip = ref(false)
  const busTipContent = ref('')
  const labels = remembering(getSearchAddressLabelList)
  const newest = useNewest()
  const shownAt = new Map<string, number>()

  /** The tip for a place. Empty if there is none or it can't be loaded. */
  async function stopPointTip(title: string): Promise<string> {
    const answer = await labels().catch(() => null)
    return tipFor(title, answer?.data ?? [], getLocaleLang())
  }

  function isMuted(title: string): boolean {
    const minutes = Number(store.config?.getOnThreshold || MUTED_MINUTES)
    return Date.now() - (shownAt.get(title) ?? -Infinity) < minutes * MINUTE
  }

  function tell(title: string, tip: string) {
    if (isMuted(title)) return
    shownAt.set(title, Date.now())
    showNoticeModal(tip, 'withdrawal')
  }

  /** Shows the tip for the pick-up: now and then on the home tab, always on other pages. */
  async function getStartAddressTip(title: string) {
    const tip = await stopPointTip(title)
    await pinStands()
    if (tip) await awaitTurn(() => currentPage().path === homePath && hasDialog())
    if (title !== addressDetails.value.result.title) return
    isShowBusTip.value = false
    if (!tip) return
    await nextTick()
    if (![homePath, '/pages/travel/siteSelect/siteSelect'].includes(currentPage().path)) {
      isShowBusTip.value = true
      busTipContent.value = tip
    } else tell(title, tip)
  }

  /** Shows the tip for a pick-up that was chosen on a booking page. */
  async function getPointAddressTip(title: string) {
    const tip = await newest(stopPointTip(title))
    if (tip) tell(title, tip)
  }

  return { isShowBusTip, busTipContent, stopPointTip, getStartAddressTip, getPointAddressTip }
}
