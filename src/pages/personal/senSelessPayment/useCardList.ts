import { computed, shallowRef } from 'vue'
import { payConfigList, payDiscountTitleList } from '@/common/api/pay'
import { type BoundCard, queryBindCardList } from '@/common/api/taxi'
import { API_SOURCE_TYPE } from '@/common/const/common'
import { usePolling } from '@/common/use/usePolling'
import { keepAsking } from '@/common/util/keepAsking'
import { type Channel, offeredChannels } from '@/features/payment/channels'
import { systemInfo } from '@/platform/system'
import { onShow, usePage } from '@/shell/lifecycle'
import { withCards } from './cards'

function askOffers() {
  const source = systemInfo().platform === 'android' ? API_SOURCE_TYPE.ANDROID : API_SOURCE_TYPE.IOS
  return Promise.all([
    payConfigList({}, { 'Source-Type': String(source) }),
    payDiscountTitleList({ businessType: '', payType: 1 }),
  ])
}

/** The banks and their cards. A bank tells only the back end what was signed, so the cards are asked for as long as the page lives. */
export function useCardList() {
  const page = usePage()
  const channels = shallowRef<Channel[]>([])
  const cards = shallowRef<BoundCard[]>()
  let loads = 0

  const polling = usePolling(async (ask) => void (cards.value = (await ask(queryBindCardList)).data ?? []), {
    interval: 3000,
    whileHidden: true,
  })

  async function load() {
    const mine = ++loads
    const isWanted = () => mine === loads && !page.isClosed
    const answers = await keepAsking(askOffers, isWanted)
    if (!answers || !isWanted()) return
    const [all, titles] = answers
    channels.value = offeredChannels(all.data ?? [], titles.data ?? [], 'senseless')
    polling.start()
  }
  onShow(load)

  /** Nothing until the cards are known: a row would call a bound card unbound. */
  const list = computed(() => cards.value && withCards(channels.value, cards.value))
  return { list, load }
}
