import { ref, watch } from 'vue'
import { customerCouponUsableCount } from '@/common/api/coupon'
import { integralAccountInfo } from '@/common/api/customer'
import { env } from '@/common/env'
import { storedUser } from '@/common/token'
import { useRecord } from '@/common/use/useRecord'
import { loadProfile } from '@/features/account/profile'
import { setTabBarRedDot } from '@/features/messages/redDot'
import { useStore } from '@/store'
import { initIntegral } from './membership'
import { onShowOrOnline } from './onShowOrOnline'

/** What the tab shows of the passenger: loaded at every show, and gone at the sign-out. */
export function usePassenger() {
  const store = useStore()
  const user = useRecord(loadProfile)
  const coupons = useRecord(async () => {
    const { code, data } = await customerCouponUsableCount()
    return code === 200 ? data : null
  })
  const account = useRecord(async () => (await integralAccountInfo()).data ?? initIntegral)
  /** A key for components that hold something of the passenger themselves. */
  const signOuts = ref(0)

  function forget() {
    for (const part of [user, coupons, account]) part.clear()
    signOuts.value++
  }

  // One passenger can follow the other within a tick.
  watch(
    () => store.isLogin,
    (isLogin) => isLogin || forget(),
    { flush: 'sync' },
  )

  onShowOrOnline(() => {
    if (!store.isLogin) return
    // On a slow network nobody is greeted as a tourist, nor by the name that they have just changed.
    user.record.value = storedUser() ?? user.record.value
    void user.load()
    void coupons.load()
    if (!env.isH5PageSet) void account.load()
    void setTabBarRedDot()
  })

  return { userInfo: user.record, totalCoupon: coupons.record, userIntegral: account.record, signOuts }
}
