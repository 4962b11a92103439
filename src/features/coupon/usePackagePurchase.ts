import { type BenefitPackage, createBenefitPackageBuy, createBenefitPackageOrder } from '@/common/api/benefit'
import { useOnward } from '@/common/use/useOnward'
import { useSecondTap } from '@/common/use/useSecondTap'
import { useSending } from '@/common/use/useSending'
import { goWebview, signInUrl } from '@/common/util/openPages'
import { alert } from '@/common/util/toast'
import { ordersOf } from '@/features/order/ordersOf'
import { t } from '@/locale'
import { pageUrl } from '@/shell/address'
import { usePage } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'
import { useStore } from '@/store'
import { purchaseStep } from './packages'

const packageOrders = ordersOf('package')

/** Buying a package, on a web page or in the cashier. The page learns the outcome by loading anew when it shows again. */
export function usePackagePurchase({ buysAnyState = false } = {}) {
  const store = useStore()
  const page = usePage()
  const onward = useOnward()
  const isSecondTap = useSecondTap()
  const { place, wayOn } = packageOrders.usePlacing()

  const { send: buy } = useSending(async ({ id }: BenefitPackage) => {
    if (!store.isLogin) return onward.navigateTo(signInUrl(page.path))
    const { data } = await createBenefitPackageBuy({ packageId: id })
    // Who has left meanwhile wants no order.
    if (!onward.isHere()) return
    if (data?.h5Url) return goWebview(data.h5Url, true)
    const order = await place(async () => (await createBenefitPackageOrder(id)).data)
    if (!order) return
    const { orderType, orderId, platformOrderId } = order
    const pay = () => navigateTo(pageUrl('/pages/order/paymentOrder', { orderType, orderId, platformOrderId }))
    await wayOn({ here: pay, away: pay })
  })

  return async function toPay(pack: BenefitPackage): Promise<void> {
    const step = purchaseStep(pack, buysAnyState)
    if (step === 'atLimit') alert(t('mine.benefitPackage.welfareVoucher.upLimit'))
    else if (step === 'soldOut') alert(t('mine.benefitPackage.toast.payToast'))
    else if (step === 'buy' && !isSecondTap()) await buy(pack)
  }
}
