import { ref, shallowReactive } from 'vue'
import { type AddressType, type CustomerAddress, addressList, removeAddress } from '@/common/api/customer'
import { ADDRESS_ARRAY } from '@/common/const'
import { useConfirmedStep } from '@/common/use/useConfirmedStep'
import { useNewest } from '@/common/use/useNewest'
import { throwFault } from '@/common/util/fault'
import { success } from '@/common/util/toast'
import { t } from '@/locale'
import { showActionSheet } from '@/shell/actionSheet'
import { onShow } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'

const TYPES = [1, 2] as const
const [MODIFY, DELETE] = [0, 1]

/** Home and company. A row whose call fails keeps what it showed. */
export function useAddresses() {
  const saved = shallowReactive<Partial<Record<AddressType, CustomerAddress>>>({})
  const actedOn = ref<AddressType>(1)
  const newest = { 1: useNewest(), 2: useNewest() }

  async function loadOne(type: AddressType) {
    const { code, data } = await newest[type](addressList({ type }))
    if (code === 200) saved[type] = data?.[0]
  }

  const load = () => TYPES.forEach((type) => loadOne(type).catch(throwFault))

  const clearing = useConfirmedStep(async (type: AddressType) => {
    const answer = await removeAddress({ type })
    if (answer.code !== 200) throw answer
    success(t('common.tip.clearSuccess'))
    saved[type] = undefined
    load()
  })

  async function askAction(type: AddressType) {
    const actions = ADDRESS_ARRAY[type - 1]!
    return actions[await showActionSheet({ items: actions.map(({ i18n }) => t(i18n)) })]?.value
  }

  async function choose(type: AddressType) {
    actedOn.value = type
    const action = saved[type] ? await askAction(type) : MODIFY
    if (action === MODIFY) await navigateTo(pageUrl('/pages/personal/addAddress/addAddress', { type }))
    if (action === DELETE) clearing.ask(type)
  }

  onShow(load)
  return { saved, actedOn, clearing, choose }
}
