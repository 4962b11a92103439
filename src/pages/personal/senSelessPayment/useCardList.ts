import { computed, shallowRef } from 'vue'
import { payConfigList } from '@/common/api/pay'
import { type BoundCard, queryBindCardList } from '@/common/api/taxi'
import { API_SOURCE_TYPE } from '@/common/const/common'
import { keepAsking } from '@/common/loading/keepAsking'
import { type Load, useLoadState } from '@/common/loading/loadState'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { type Ask, usePolling } from '@/common/loading/usePolling'
import { type Channel, offeredChannels } from '@/features/payment/channels'
import { loadTitles } from '@/features/payment/titles'
import { systemInfo } from '@/platform/system'
import { has } from '@/platform/unavailable'
import { usePage } from '@/shell/lifecycle'
import { BANK_OF_CHINA, withCards } from './cards'

/** Bank of China signs a card on its web page, the other banks in their apps. */
const canBind = (id: number) => id === BANK_OF_CHINA || has('banks')

function askOffers() {
  const source = systemInfo().platform === 'android' ? API_SOURCE_TYPE.ANDROID : API_SOURCE_TYPE.IOS
  return Promise.all([
    payConfigList({}, { 'Source-Type': String(source) }),
    loadTitles({ businessType: '', payType: 1 }),
  ])
}

/**
 * The banks and their cards. A bank reports a signed card only to the back end, so the cards are loaded again and again
 * while the page is open.
 */
export function useCardList() {
  const page = usePage()
  const channels = shallowRef<Channel[]>([])
  const cards = shallowRef<BoundCard[]>()
  /** Undefined until the cards are known. Otherwise a row would call a bound card unbound. */
  const list = computed(
    () => cards.value && withCards(channels.value, cards.value).filter(({ id, isbind }) => isbind || canBind(id)),
  )
  const { state, refusal, begin, end, endFailed } = useLoadState(() => Boolean(list.value?.length))
  let loads = 0

  async function askCards(ask: Ask) {
    cards.value = (await ask(queryBindCardList)).data ?? []
    end()
  }
  const polling = usePolling(askCards, { interval: 3000, whileHidden: true, onFailure: endFailed })

  async function ask() {
    try {
      return await askOffers()
    } catch (failure) {
      endFailed(failure)
      throw failure
    }
  }

  /** Loads the cards, and goes on by itself after a failure. */
  async function load() {
    const mine = ++loads
    const isWanted = () => mine === loads && !page.isClosed
    begin()
    const answers = await keepAsking(ask, isWanted)
    if (!answers || !isWanted()) return
    const [all, titles] = answers
    channels.value = offeredChannels(all.data ?? [], titles, 'senseless')
    polling.start()
  }
  onShowOrChange(load)

  const loading: Load = { state, refusal, retry: load }
  return { list, loading, load }
}
