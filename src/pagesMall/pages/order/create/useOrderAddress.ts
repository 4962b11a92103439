import { ref, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import type { ReceiveAddress } from '@/common/api/mall'
import { useLoadState } from '@/common/use/load'
import { useNewest } from '@/common/use/useNewest'
import { throwFault } from '@/common/util/fault'
import { getAddressList } from '@/features/mall/addresses'
import { ADDRESS_LIST } from '@/features/mall/addressPages'
import { onAnswer, onShow } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { isSameId } from './groups'

/** Where mailed goods go; `keptId` was chosen before a reload. In the address list it may be edited or deleted, so it is read anew on the return from there. */
export function useOrderAddress(keptId?: Id) {
  const newest = useNewest()
  const addressInfo = shallowRef<ReceiveAddress>()
  /** Stays when that address has gone. */
  const chosenId = ref(keptId)
  /** What is shown may no longer be what the back end has. */
  const isInDoubt = ref(false)
  const { state, refusal, begin, endFailed } = useLoadState(() => !isInDoubt.value)
  let isAtList = false
  /**
   * The first address is taken when none has been chosen yet, and on the return from the list. At other times it would
   * replace one that has gone, and the next tap would send the parcel there before the passenger has noticed.
   */
  let mayTakeFirst = keptId === undefined

  function choose(address?: ReceiveAddress) {
    addressInfo.value = address
    if (address) chosenId.value = address.id
    isInDoubt.value = false
  }

  const take = (addresses: ReceiveAddress[]) =>
    choose(addresses.find(({ id }) => isSameId(id, chosenId.value)) ?? (mayTakeFirst ? addresses[0] : undefined))

  async function renew() {
    begin()
    try {
      take(await newest(getAddressList()))
    } catch (failure) {
      endFailed(failure)
      throwFault(failure)
    }
  }

  /** After a refused order: the address may have been deleted on another phone. */
  function check() {
    mayTakeFirst = false
    isInDoubt.value = true
    return renew()
  }

  async function handleGoAddressPage() {
    newest.drop()
    isAtList = mayTakeFirst = isInDoubt.value = true
    await navigateTo(pageUrl(ADDRESS_LIST, { pType: 'select', pId: addressInfo.value?.id }))
  }

  onAnswer<ReceiveAddress>('productAddressUpdate', choose)
  onShow(() => {
    if (isAtList) void renew()
    isAtList = false
  })

  return {
    addressInfo,
    chosenId,
    isInDoubt,
    state,
    refusal,
    load: async () => take(await getAddressList()),
    retry: renew,
    check,
    handleGoAddressPage,
  }
}
