import {
  type BenefitPackage,
  type BenefitPackageOrder,
  createBenefitPackageBuy,
  createBenefitPackageOrder,
} from '@/common/api/benefit'
import type { Id } from '@/common/api/call'
import { goWebview, signInUrl } from '@/common/opening/openPages'
import { useOnward } from '@/common/sending/useOnward'
import { useSecondTap } from '@/common/sending/useSecondTap'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { ownKey } from '@/common/token'
import { isEndOwed, paymentOf } from '@/features/payment/useOrderMoney'
import { ordersOf } from '@/features/placing/ordersOf'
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
  // Another tab of the browser may have placed an order.
  readAnew(place)
  const orders = getStorage<Record<Id, BenefitPackageOrder>>(place) ?? {}
  return {
    /** The package's last order if it may have been paid and the passenger hasn't seen yet how it ended. */
    underWay(id: Id) {
      const order = orders[id]
      return order && isEndOwed(paymentOf(order.orderType, order.orderId)) ? order : undefined
    },
    keep: (id: Id, order: BenefitPackageOrder) => setStorage(place, { ...orders, [id]: order }),
  }
}

const cashierOf = ({ orderType, orderId, platformOrderId }: BenefitPackageOrder) =>
  pageUrl('/pages/order/paymentOrder', { orderType, orderId, platformOrderId })

/**
 * Buys a package, on a web page or in the cashier. The page learns of the result when it shows again and loads anew.
 */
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
    // The passenger has left the page meanwhile, and wants no order.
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
