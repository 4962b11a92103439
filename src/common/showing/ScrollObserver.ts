import { anchorPointSave } from '@/common/api/purchase'
import type { Page } from '@/shell/page'

/** The kind of cards that a report is about. */
export const ANCHOR_POINT_TYPE = {
  groupSale: 'GROUP_SALE',
  boothSale: 'BOOTH_SALE',
  flashSale: 'FLASH_SALE',
  shopSale: 'MATERIAL_SALE',
} as const
type ReportType = (typeof ANCHOR_POINT_TYPE)[keyof typeof ANCHOR_POINT_TYPE]

/** The milliseconds during which visible cards are collected into one report. */
const COLLECTING = 500

/** Px added to the screen's edges. Under a bar that covers the list, `top` is negative. */
let margins = { top: 0, bottom: 0 }
let leastShare = 0.5
/** The milliseconds for which the list must have been still. */
let delay = 2000
let observer: IntersectionObserver | undefined
let timer: ReturnType<typeof setTimeout> | undefined

function saveAnchorPoint(anchorPointType: ReportType, saleGoodsIds: string[]) {
  // A report that fails is dropped.
  anchorPointSave([{ anchorPointType, saleGoodsIds }])?.catch(() => {})
}

function observe({ scroller }: Pick<Page, 'scroller'>, selector: string, type: ReportType) {
  const seen: string[] = []
  const mine = new IntersectionObserver(
    (cards) =>
      seen.push(
        ...cards
          .filter((card) => card.isIntersecting && card.intersectionRatio >= leastShare)
          .map(({ target }) => target.id),
      ),
    { root: document, rootMargin: `${margins.top}px 0px ${margins.bottom}px` },
  )
  scroller?.querySelectorAll(selector).forEach((card) => mine.observe(card))
  observer = mine
  setTimeout(() => {
    mine.disconnect()
    if (seen.length > 0) saveAnchorPoint(type, seen)
  }, COLLECTING)
}

function off() {
  clearTimeout(timer)
  observer?.disconnect()
  observer = undefined
}

/**
 * Tells the back end which cards a passenger has seen: those that lie at least half in sight once a list has been still
 * for two seconds. All pages share it, and only the last call of `on` counts. Cards carry their row's id.
 *
 *     onReady(() => ScrollObserver.on(page, '.purchase-item', ANCHOR_POINT_TYPE.groupSale))   // again at each scrolling
 *     onUnload(ScrollObserver.off)
 */
export const ScrollObserver = {
  setRelativeRectMargins: (value: typeof margins) => void (margins = value),
  setIntersectionRatio: (value: number) => void (leastShare = value),
  setDelayTimes: (value: number) => void (delay = value),
  on(page: Pick<Page, 'scroller'>, selector: string, type: ReportType) {
    off()
    timer = setTimeout(() => observe(page, selector, type), delay)
  },
  off,
  saveAnchorPoint,
}
