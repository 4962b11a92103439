import type { BenefitPackage } from '@/common/api/benefit'
import type { Id } from '@/common/api/call'
import { accSub, twoDecimals } from '@/common/text/number'
import { pageUrl } from '@/shell/address'

export const PACKAGE_LIST = '/pagesPublic/pages/benefitPackage/benefitPackageMore'
export const PACKAGE_RECORD = '/pagesPublic/pages/benefitPackage/benefitPackageRecord'
export const offerUrl = (id: Id) => pageUrl('/pagesPublic/pages/benefitPackage/benefitPackageInfo', { id })
export const purchaseUrl = (id: Id) => pageUrl('/pagesPublic/pages/benefitPackage/benefitPackageDetails', { id })

const [ON_SALE, SOLD_OUT, NO_LIMIT] = [1, 2, -1]

const isOnSale = ({ packageStatus }: BenefitPackage) => Number(packageStatus) === ON_SALE
const isSoldOut = ({ packageStatus }: BenefitPackage) => Number(packageStatus) === SOLD_OUT

/** Whether the passenger can buy no more of a package. A limit of 0 counts too. */
export function isAtLimit({ limitNumber, payCount }: BenefitPackage): boolean {
  const limit = Number(limitNumber ?? NO_LIMIT)
  return limit !== NO_LIMIT && Number(payCount ?? 0) >= limit
}

export const entriesOf = (pack: BenefitPackage) => pack.bizLifeBenefitPackageCoupons ?? []

export const couponNum = (pack: BenefitPackage): number =>
  entriesOf(pack).reduce((sum, { couponNumber }) => sum + Number(couponNumber ?? 0), 0)

export const savedAmount = ({ originalPrice, salePrice }: BenefitPackage): string =>
  twoDecimals(accSub(originalPrice, salePrice))

export type PackageLook = 'available' | 'notOnSale' | 'atLimit'

export function lookOf(pack: BenefitPackage): PackageLook {
  if (isAtLimit(pack)) return 'atLimit'
  return isOnSale(pack) ? 'available' : 'notOnSale'
}

/** Whether the offer's page opens. A package that is neither on sale nor sold out can still be looked at. */
export const isOffered = (pack: BenefitPackage): boolean => !isSoldOut(pack) && !isAtLimit(pack)

/** The result of a tap on "buy". The list of packages buys one in any state except sold out. */
export function purchaseStep(pack: BenefitPackage, buysAnyState = false): 'atLimit' | 'soldOut' | 'buy' | 'nothing' {
  if (isAtLimit(pack)) return 'atLimit'
  if (isSoldOut(pack)) return 'soldOut'
  return buysAnyState || isOnSale(pack) ? 'buy' : 'nothing'
}
