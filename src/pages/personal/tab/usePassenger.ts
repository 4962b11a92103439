import { ref, watch } from 'vue'
import { customerCouponUsableCount } from '@/common/api/coupon'
import { integralAccountInfo } from '@/common/api/customer'
import { env } from '@/common/env'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import type { UpperParts } from '@/common/loading/useUpperParts'
import { storedUser } from '@/common/token'
import { loadProfile } from '@/features/account/profile'
import { setTabBarRedDot } from '@/features/messages/redDot'
import { useStore } from '@/store'
import { initIntegral } from './membership'

/** The passenger's data on the tab. They are loaded at every show, and removed at the sign-out. */
export function usePassenger(upper: UpperParts) {
  const store = useStore()
  const user = useRecord(loadProfile)
  const coupons = useRecord(async () => {
    const { code, data } = await customerCouponUsableCount()
    return code === 200 ? data : null
  })
  const account = useRecord(async () => (await integralAccountInfo()).data ?? initIntegral)
  if (!env.isH5PageSet) upper.awaits(account)
  /** A key that draws components anew which themselves hold data of the passenger. */
  const signOuts = ref(0)

  function forget() {
    for (const part of [user, coupons, account]) part.clear()
    signOuts.value++
    upper.restart()
  }

  // Another passenger may sign in within the same tick.
  watch(
    () => store.isLogin,
    (isLogin) => isLogin || forget(),
    { flush: 'sync' },
  )

  onShowOrChange(() => {
    if (!store.isLogin) return
    // Shows the stored record meanwhile. Otherwise a slow network would show «tourist», or a name that was just
    // changed.
    user.record.value = storedUser() ?? user.record.value
    void user.load()
    void coupons.load()
    if (!env.isH5PageSet) void account.load()
    void setTabBarRedDot()
  })

  return { userInfo: user.record, totalCoupon: coupons.record, userIntegral: account.record, signOuts }
}
