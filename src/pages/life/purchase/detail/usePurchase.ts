import { signInUrl } from '@/common/opening/openPages'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { urlsOf } from '@/components/media/media'
import { isDated } from '@/features/deal/booking'
import { type SubmitMessage, openConfirmation } from '@/features/deal/handOver'
import { t } from '@/locale'
import { usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { useStore } from '@/store'
import { type Sale, obstacleOf, submitParamOf } from './sale'
import type { Deal } from './useDeal'

/** The way from the deal's page to the order, with sign-in and calendar if they are needed. */
export function usePurchase({ sale, pack, offers, stores, usage, isPreview, renew, unlessPreview }: Deal) {
  const page = usePage()
  const store = useStore()

  /** Loads again whatever the sheet needs and the network has lost. */
  function askAgain() {
    void pack.load()
    void stores.load()
    if (usage.stock.hasFailed.value) void usage.stock.reload()
  }

  function useTimePopup(date?: string) {
    const obstacle = isPreview ? undefined : obstacleOf(sale.value!)
    if (obstacle) return alert(t(`life.detail.tip.${obstacle}`))
    usage.open()
    // If there are several packages, the sheet asks for one first, and that choice would drop the day again.
    if (date && sale.value!.detail.goods.length === 1) usage.selectDate(date)
    askAgain()
  }

  function messageOf(bought: Sale): SubmitMessage {
    const [day, storeId] = [usage.day.value, usage.storeId.value]
    const storeName = usage.store.value?.storeName
    return {
      submitParam: submitParamOf(bought, {
        flashId: page.query.flashId,
        coverImg: urlsOf(pack.media.value, 'image')[0],
        visit: day && { day, storeId, storeName, useTime: usage.useTime.value },
      }),
      good: pack.own.value?.goods ?? null,
      isLimitSale: bought.detail.isLimitSale ?? false,
      isWaiting: offers.list.value.some(({ receivedValidEndTime }) => !receivedValidEndTime),
      baseExtent: bought.detail.baseExtent,
      saleBeginTime: bought.detail.base.saleBeginTime,
    }
  }

  const { send: beforeSubmit } = useSending(async () => {
    const bought = sale.value!
    if (!store.isLogin) return navigateTo(pageUrl(signInUrl(page.path), { loadData: page.query }))
    if (isDated(bought.detail.baseExtent) && usage.lack.value) return useTimePopup()
    await unlessPreview(() => {
      const opened = openConfirmation(messageOf(bought), renew)
      usage.forgetDay()
      return opened
    })
  })

  return { useTimePopup, askAgain, beforeSubmit }
}
