import { computed, ref, shallowRef } from 'vue'
import {
  type AdminRegion,
  type MaterialOrderExpress,
  lifeMaterialOrderExpressEdit,
  lifeMaterialReceiveAddressAdd,
  lifeMaterialReceiveAddressEdit,
  lifeMaterialReceiveAddressGetInfo,
  lifeMaterialReceiveAddressRemove,
} from '@/common/api/mall'
import { useKeptForm } from '@/common/keeping/useKeptForm'
import { useRecord } from '@/common/loading/useRecord'
import { orDone } from '@/common/sending/orDone'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { changeAddresses, getAddressList } from '@/features/mall/addresses'
import { t } from '@/locale'
import { readOwnRecord } from '@/shell/address'
import { usePage } from '@/shell/lifecycle'
import { faultOfAddress } from '../checks'
import { codesOf, getCityList } from '../regions'
import { useFormPage } from '../useFormPage'
import { type AddressForm, changedExpress, formOf, formOfOrder, isAmong } from './form'

const TITLES = {
  add: 'mall.address.pageAddTitle',
  edit: 'mall.address.pageEditTitle',
  update: 'mall.address.pageEditOrderTitle',
}

/** Adds or changes an address of the passenger, or changes that of an unpaid order. */
export function useAddressForm() {
  const page = usePage()
  const { query, opener } = page
  const { id = '' } = query
  const pType = query.pType === 'update' ? 'update' : query.pType === 'edit' && id ? 'edit' : 'add'
  const given = readOwnRecord<MaterialOrderExpress>(page, 'info')
  const express = given ?? {}
  const { finish } = useFormPage(t(TITLES[pType]))

  const cityTreeList = shallowRef<AdminRegion[]>()
  const isShowModal = ref(false)
  const saved = useRecord(async () => (await lifeMaterialReceiveAddressGetInfo(id)).data)
  const isLoaded = computed(() => pType !== 'edit' || saved.record.value !== undefined)

  const { form: addressInfo, change } = useKeptForm(() =>
    pType === 'update' ? formOfOrder(express) : formOf(saved.record.value ?? {}),
  )

  const tellList = () => opener.emit('addressChanged')

  function handleOrderEdit() {
    const record = changedExpress(express as MaterialOrderExpress, addressInfo.value)
    const tellOrder = () => opener.emit('productAddressUpdate', record)
    return finish('edit', () => lifeMaterialOrderExpressEdit(record), tellOrder)
  }

  const add = (form: AddressForm) =>
    orDone(
      () => changeAddresses(lifeMaterialReceiveAddressAdd(form)),
      async () => isAmong(await getAddressList(), form),
    )

  async function save() {
    if (pType === 'update') change(codesOf(cityTreeList.value ?? (await getCityList()), addressInfo.value))
    const form = addressInfo.value
    const fault = faultOfAddress(form)
    if (fault) return alert(t(fault))
    if (pType === 'update') return handleOrderEdit()
    if (pType === 'add') return finish('save', () => add(form))
    return finish('save', () => changeAddresses(lifeMaterialReceiveAddressEdit({ id, ...form })), tellList)
  }

  async function remove() {
    await orDone(
      () => changeAddresses(lifeMaterialReceiveAddressRemove(id)),
      async () => !(await getAddressList()).some((address) => String(address.id) === id),
    )
    isShowModal.value = false
  }

  // One lock for both steps, which holds until the page has gone.
  const { isSending, send } = useSending((step: () => Promise<void>) => step())

  if (pType === 'edit') void saved.load()

  return {
    pType,
    /** Only the order's page can tell which order's address it is. */
    isLost: pType === 'update' && !given,
    addressInfo,
    cityTreeList,
    isShowModal,
    isLoaded,
    saved,
    isSending,
    change,
    handleAddressSave: () => send(save),
    handleAddressDel: () => (isShowModal.value = !isSending.value),
    handleDeleteConfirm: () => send(() => finish('delete', remove, tellList)),
  }
}
