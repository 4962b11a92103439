import { ref } from 'vue'
import { answerOf } from '@/common/answerOf'
import { type AddressType, type CustomerAddress, addressList, removeAddress } from '@/common/api/customer'
import { ADDRESS_ARRAY } from '@/common/const'
import { onReturn } from '@/common/loading/onReturn'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import { andReload } from '@/common/sending/reload'
import { useConfirmedStep } from '@/common/sending/useConfirmedStep'
import { useOnward } from '@/common/sending/useOnward'
import { success } from '@/common/showing/toast'
import { changePlace } from '@/features/account/homeAndCompany'
import { t } from '@/locale'
import { showActionSheet } from '@/shell/actionSheet'
import { onAnswer } from '@/shell/lifecycle'
import { pageUrl } from '@/shell/navigation'

const TYPES = [1, 2] as const
const [MODIFY, DELETE] = [0, 1]

const useAddress = (type: AddressType) => useRecord(async () => (await answerOf(addressList({ type }))).data ?? [])

/** The addresses of home and company, each as a list of one or none. If a call fails, its row stays. */
export function useAddresses() {
  const saved = { 1: useAddress(1), 2: useAddress(2) }
  const onward = useOnward()
  const actedOn = ref<AddressType>(1)

  const load = () => TYPES.forEach((type) => void saved[type].load())

  async function clear(type: AddressType) {
    const drop = () => (saved[type].record.value = [])
    await andReload(changePlace(() => answerOf(removeAddress({ type }))).then(drop), load)
    success(t('common.tip.clearSuccess'))
  }

  const isSaved = (type: AddressType) => saved[type].state.value === 'here'
  const clearing = useConfirmedStep(clear, { isThere: isSaved })

  async function askAction(type: AddressType) {
    const actions = ADDRESS_ARRAY[type - 1]!
    return actions[await showActionSheet({ items: actions.map(({ i18n }) => t(i18n)) })]?.value
  }

  async function choose(type: AddressType) {
    const state = saved[type].state.value
    if (state === 'failed') return saved[type].retry()
    // The saved address may still be loading: setting one now could replace it unseen.
    if (state === 'waiting') return
    actedOn.value = type
    const action = isSaved(type) ? await askAction(type) : MODIFY
    if (action === MODIFY) await onward.navigateTo(pageUrl('/pages/personal/addAddress/addAddress', { type }))
    if (action === DELETE) clearing.ask(type)
  }

  // The page above may have set an address that was empty.
  onReturn(() => TYPES.forEach((type) => isSaved(type) || saved[type].clear()))
  onShowOrChange(load)
  onAnswer<CustomerAddress>('addressSet', (address) => (saved[address.type].record.value = [address]))
  return { saved, actedOn, clearing, choose }
}
