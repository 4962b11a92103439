import type { CouponTerms } from '@/common/api/coupon'
import { goCouponUsePage } from '@/features/coupon/couponUse'
import { currentPage, navigateTo, switchTab } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { whereToUse } from './coupon'

/** Opens the place where a coupon can be used. */
export async function goToUse(coupon: CouponTerms, isJustWon = false): Promise<void> {
  const target = whereToUse(coupon, isJustWon)
  if (typeof target === 'object') return goCouponUsePage(target.business, target.sub)
  if (target === 'deals') await navigateTo('/pages/life/business/purchase')
  else if (currentPage().path !== homePath) await switchTab(homePath)
}
