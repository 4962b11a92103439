import {
  type ReceiveAddress,
  lifeMaterialReceiveAddressEdit,
  lifeMaterialReceiveAddressGetInfo,
  lifeMaterialReceiveAddressRemove,
} from '@/common/api/mall'
import { useReply } from '@/common/keeping/useReply'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import { lookAgain } from '@/common/sending/lookAgain'
import { andReload } from '@/common/sending/reload'
import { useConfirmedStep } from '@/common/sending/useConfirmedStep'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { success } from '@/common/showing/toast'
import { isOn } from '@/common/text/codes'
import { changeAddresses, getAddressList } from '@/features/mall/addresses'
import { ADDRESS_FORM } from '@/features/mall/addressPages'
import { t } from '@/locale'
import { usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'

export function useAddressList() {
  const page = usePage()
  const answer = useReply()
  const withIndicator = useIndicator()
  const isSelecting = page.query.pType === 'select'
  const selectId = isSelecting ? page.query.pId : ''
  const list = useRecord(getAddressList)

  const { send: handleSelectAddress } = useSending(async (address: ReceiveAddress) => {
    if (isSelecting) await answer('productAddressUpdate', address)
  })

  const { send: handleSetDefault } = useSending(async (address: ReceiveAddress) => {
    const isDefault = isOn(address.isDefault) ? 0 : 1
    async function save() {
      // The call stores the whole address, which may have been edited on another phone.
      const now = await lookAgain(() => lifeMaterialReceiveAddressGetInfo(address.id))
      return lifeMaterialReceiveAddressEdit({ ...address, ...now?.data, isDefault })
    }
    await withIndicator(() => andReload(changeAddresses(save()), list.load), t('mall.common.setLoad'))
  })

  async function remove({ id }: ReceiveAddress) {
    // Removes the address at once, so that it can't be chosen while the new list is loading.
    const drop = () => (list.record.value = list.record.value?.filter((address) => address.id !== id))
    await andReload(changeAddresses(lifeMaterialReceiveAddressRemove(id)).then(drop), list.load)
    success(t('mall.common.delSuccesss'))
  }

  const deleting = useConfirmedStep(remove, {
    isThere: ({ id }) => Boolean(list.record.value?.some((address) => address.id === id)),
    title: () => t('mall.common.delLoad'),
  })

  /** Opens an address for editing. Afterwards its old card must not be chosen, nor stored again by its tick box. */
  async function handleAddressEdit({ id }: ReceiveAddress) {
    const { channel } = await navigateTo(pageUrl(ADDRESS_FORM, { pType: 'edit', id }))
    channel.on('addressChanged', () => {
      list.clear()
      void list.load()
    })
  }

  onShowOrChange(list.load)

  return {
    loading: list,
    isSelecting,
    selectId,
    deleting,
    handleSelectAddress,
    handleSetDefault,
    handleAddressAdd: () => navigateTo(pageUrl(ADDRESS_FORM, { pType: 'add' })),
    handleAddressEdit,
  }
}
