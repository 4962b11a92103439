import {
  type BenefitPackage,
  type BenefitPackageOrder,
  createBenefitPackageBuy,
  createBenefitPackageOrder,
} from '@/common/api/benefit'
import type { Id } from '@/common/api/call'
import { ownKey } from '@/common/token'
import { useOnward } from '@/common/use/useOnward'
import { useSecondTap } from '@/common/use/useSecondTap'
import { useSending } from '@/common/use/useSending'
import { goWebview, signInUrl } from '@/common/util/openPages'
import { alert } from '@/common/util/toast'
import { ordersOf } from '@/features/order/ordersOf'
import { isEndOwed, paymentOf } from '@/features/payment/useLaunched'
import { t } from '@/locale'
import { getStorage, readAnew, setStorage } from '@/platform/storage'
import { pageUrl } from '@/shell/address'
import { usePage } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'
import { useStore } from '@/store'
import { purchaseStep } from './packages'

const packageOrders = ordersOf('package')

/** The last order of each package, by the package's id. */
function lastOrders() {
  const place = ownKey('packageOrders')
  // Another tab of the browser may have placed one.
  readAnew(place)
  const orders = getStorage<Record<Id, BenefitPackageOrder>>(place) ?? {}
  return {
    /** One that may have been paid, until the passenger has seen what came of it. */
    underWay(id: Id) {
      const order = orders[id]
      return order && isEndOwed(paymentOf(order.orderType, order.orderId)) ? order : undefined
    },
    keep: (id: Id, order: BenefitPackageOrder) => setStorage(place, { ...orders, [id]: order }),
  }
}

const cashierOf = ({ orderType, orderId, platformOrderId }: BenefitPackageOrder) =>
  pageUrl('/pages/order/paymentOrder', { orderType, orderId, platformOrderId })

/** Buying a package, on a web page or in the cashier. The page learns the outcome by loading anew when it shows again. */
export function usePackagePurchase({ buysAnyState = false } = {}) {
  const store = useStore()
  const page = usePage()
  const onward = useOnward()
  const isSecondTap = useSecondTap()
  const { place, wayOn } = packageOrders.usePlacing()

  const { send: buy } = useSending(async ({ id }: BenefitPackage) => {
    if (!store.isLogin) return onward.navigateTo(signInUrl(page.path))
    const underWay = lastOrders().underWay(id)
    if (underWay) return onward.navigateTo(cashierOf(underWay))
    const { data } = await createBenefitPackageBuy({ packageId: id })
    // Who has left meanwhile wants no order.
    if (!onward.isHere()) return
    if (data?.h5Url) return goWebview(data.h5Url, true)
    const order = await place(async () => (await createBenefitPackageOrder(id)).data)
    if (!order) return
    lastOrders().keep(id, order)
    const pay = () => navigateTo(cashierOf(order))
    await wayOn({ here: pay, away: pay })
  })

  return async function toPay(pack: BenefitPackage): Promise<void> {
    const step = purchaseStep(pack, buysAnyState)
    if (step === 'atLimit') alert(t('mine.benefitPackage.welfareVoucher.upLimit'))
    else if (step === 'soldOut') alert(t('mine.benefitPackage.toast.payToast'))
    else if (step === 'buy' && !isSecondTap()) await buy(pack)
  }
}
