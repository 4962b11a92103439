import { reactive } from 'vue'
import { answerOf } from '@/common/answerOf'
import { queryBindCardList, queryUserSignICBCWithHold, setPriority, unbindCard } from '@/common/api/taxi'
import { SENSELESS_PAYMENT_OPERATER } from '@/common/const/personal'
import { usePolling } from '@/common/loading/usePolling'
import { orDone } from '@/common/sending/orDone'
import { andReload } from '@/common/sending/reload'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { success } from '@/common/showing/toast'
import { t } from '@/locale'
import { showActionSheet } from '@/shell/actionSheet'
import { type CardChannel, ICBC, PREFERRED } from './cards'
import { useBanks } from './useBanks'
import { useCardList } from './useCardList'

const UNBIND = 0

const cardOf = async (id: number) => (await queryBindCardList()).data?.find(({ cardType }) => Number(cardType) === id)

/** The steps after a tap on a bank's row. */
export function useCards() {
  const { list, loading, load } = useCardList()
  const banks = useBanks()
  const withIndicator = useIndicator()
  /** The question before a card is unbound. */
  const modal = reactive({ id: 0, showMask: false })
  let isBinding = false
  /** While a card is being bound at ICBC, the back end may learn of it by this call. Nobody reads the answer. */
  const signing = usePolling(
    async (ask) => {
      await ask(queryUserSignICBCWithHold)
      return !list.value?.some(({ id, isbind }) => id === ICBC && isbind)
    },
    { interval: 3000, whileHidden: true },
  )

  function loadOnce() {
    if (!isBinding) void load()
    isBinding = true
  }

  const { send: prefer } = useSending(async (id: number) => {
    const isPreferred = async () => Number((await cardOf(id))?.priority) === PREFERRED
    const preferring = withIndicator(() => orDone(() => setPriority({ searchType: id }), isPreferred))
    await andReload(preferring, load)
    success(t('mine.senSelessPayment.tip.priority'))
  })

  const { send: unbind } = useSending(async (id: number) => {
    const isGone = async () => !(await cardOf(id))
    const unbinding = withIndicator(() => orDone(() => answerOf(unbindCard({ searchType: id })), isGone))
    await andReload(unbinding, load)
    success(t('mine.senSelessPayment.tip.unBind'))
  })

  function confirmUnbind() {
    modal.showMask = false
    if (modal.id !== ICBC) return unbind(modal.id)
    loadOnce()
    return banks.unbindIcbc()
  }

  const askToUnbind = (id: number) => void Object.assign(modal, { id, showMask: true })

  async function offerActions(id: number) {
    const items = SENSELESS_PAYMENT_OPERATER.map(({ i18n }) => t(i18n))
    const action = SENSELESS_PAYMENT_OPERATER[await showActionSheet({ items })]
    if (action) await (action.value === UNBIND ? askToUnbind(id) : prefer(id))
  }

  function tap({ id, isbind, priority }: CardChannel) {
    if (isbind) return priority === PREFERRED ? askToUnbind(id) : offerActions(id)
    loadOnce()
    if (id === ICBC) signing.start({ isLater: true, isQuiet: true })
    return banks.bind(id)
  }

  return { list, loading, modal, tap, confirmUnbind }
}
