import { isCode } from '@/common/text/codes'
import { accSub } from '@/common/text/number'
import { getLanguageText } from '@/common/text/text'
import type { Sku } from '@/features/mall/specs'
import { t } from '@/locale'

/** The parts of a sentence, for `JoinedWords`. */
type Words = (string | number)[]

const NEEDS_LEVEL = 2

/** The periods by `exchangeCycle`. */
const PERIODS = [
  'mainMall.productDetail.eachAccount',
  'mainMall.productDetail.everyDay',
  'mainMall.productDetail.everyWeek',
  'mainMall.productDetail.everyMonth',
  'mainMall.productDetail.everyYear',
]
const THIS_PERIOD = [
  undefined,
  'mainMall.productDetail.day',
  'mainMall.productDetail.week',
  'mainMall.productDetail.month',
]

function periodOf(keys: (string | undefined)[], { exchangeCycle }: Sku): Words {
  const key = keys[Number(exchangeCycle ?? NaN)]
  return key ? [t(key)] : []
}

const nextLevel = (sku: Sku) =>
  `「${getLanguageText(sku, 'nextMembershipLevelNameZh', 'nextMembershipLevelName', 'nextMembershipLevelNameEn') || ''}」`

/** The reason why an SKU can't be redeemed. Nothing if it can. */
export function obstacleOf(sku: Sku, userPoints: number): Words | undefined {
  switch (Number(sku.pointsMallSaleStatus ?? NaN)) {
    case 0:
      return undefined
    case 1:
      return [t('mainMall.productDetail.exchanged')]
    case NEEDS_LEVEL:
      return [t('mainMall.productDetail.upgradeTo'), nextLevel(sku), t('mainMall.productDetail.afterExchange')]
    case 3:
      return [...periodOf(THIS_PERIOD, sku), t('mainMall.productDetail.pointLimit')]
    case 4: {
      const lacking = Math.trunc(accSub(sku.points ?? 0, userPoints))
      return [t('mainMall.productDetail.pointDiff'), lacking, t('mainMall.productDetail.points')]
    }
    default:
      return [t('mainMall.productDetail.pointNotExchangeTip')]
  }
}

/** The price at the next level, unless the SKU needs that level anyway. */
export function upgradeOf(sku: Sku): Words | undefined {
  if (!sku.nextMembershipLevel || isCode(sku.pointsMallSaleStatus, NEEDS_LEVEL)) return undefined
  const [points, cash] = [Number(sku.nextPoints), Number(sku.nextExchangePrice)]
  return [
    t('mainMall.productDetail.upgrade'),
    nextLevel(sku),
    t('mainMall.productDetail.enjoy'),
    ...(points ? [points, t('mainMall.productDetail.points')] : []),
    ...(cash ? [`+MOP${cash}`] : []),
    t('mainMall.productDetail.exchange'),
  ]
}

/** The number that one account may redeem, in a period and in all. */
export function limitOf(sku: Sku): Words {
  const [inPeriod, inAll] = [Number(sku.exchangeCycleCount), Number(sku.customerMaxExchange)]
  const units = t('mainMall.productDetail.copies')
  return [
    ...(inPeriod
      ? [...periodOf(PERIODS, sku), t('mainMall.productDetail.limited'), inPeriod, inAll ? `${units}，` : units]
      : []),
    ...(inAll ? [t('mainMall.productDetail.maximum'), inAll, units] : []),
  ]
}
