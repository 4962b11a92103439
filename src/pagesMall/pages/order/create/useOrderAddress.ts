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
  /** What is shown may no longer be what the back end has. */
  const isInDoubt = ref(false)
  const { state, refusal, begin, endFailed } = useLoadState(() => !isInDoubt.value)
  let isAtList = false

  function take(addresses: ReceiveAddress[]) {
    const chosen = addressInfo.value?.id ?? keptId
    addressInfo.value = addresses.find(({ id }) => isSameId(id, chosen)) ?? addresses[0]
    isInDoubt.value = false
  }

  async function renew() {
    begin()
    try {
      take(await newest(getAddressList()))
    } catch (failure) {
      endFailed(failure)
      throwFault(failure)
    }
  }

  async function handleGoAddressPage() {
    newest.drop()
    isAtList = isInDoubt.value = true
    await navigateTo(pageUrl(ADDRESS_LIST, { pType: 'select', pId: addressInfo.value?.id }))
  }

  onAnswer<ReceiveAddress>('productAddressUpdate', (address) => take([address]))
  onShow(() => {
    if (isAtList) void renew()
    isAtList = false
  })

  return {
    addressInfo,
    isInDoubt,
    state,
    refusal,
    load: async () => take(await getAddressList()),
    retry: renew,
    handleGoAddressPage,
  }
}
