import { ref, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import type { ReceiveAddress } from '@/common/api/mall'
import { useLoadState } from '@/common/loading/loadState'
import { useNewest } from '@/common/loading/useNewest'
import { rethrowBug } from '@/common/rethrowBug'
import { lookAgain } from '@/common/sending/lookAgain'
import { isOn } from '@/common/text/codes'
import { getAddressList } from '@/features/mall/addresses'
import { ADDRESS_LIST } from '@/features/mall/addressPages'
import { onAnswer, onShow } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { isSameId } from './groups'

/** Everything that decides where a parcel goes, and to whom. */
const destinationOf = (to: ReceiveAddress) =>
  [to.provinceCode, to.cityCode, to.countyCode, to.address, to.userName, to.phoneAreaCode, to.phone].join('\n')

/** The default address comes first, wherever it stands in the list. */
const firstOf = (addresses: ReceiveAddress[]) => addresses.find(({ isDefault }) => isOn(isDefault)) ?? addresses[0]

/**
 * The address for mailed goods. `keptId` was chosen before a reload. The passenger can change or delete the address in
 * the address list, so it is loaded again on the return from there.
 */
export function useOrderAddress(keptId?: Id) {
  const newest = useNewest()
  const addressInfo = shallowRef<ReceiveAddress>()
  /** The id of the chosen address. It stays when that address is deleted. */
  const chosenId = ref(keptId)
  /** The address hasn't come yet, or may have changed in the back end. */
  const isInDoubt = ref(true)
  const { state, refusal, begin, endFailed } = useLoadState(() => !isInDoubt.value)
  let isAtList = false
  /**
   * Whether the first address may be used if the chosen one is missing: only before any choice, and on the return from
   * the list. At other times it would replace a deleted address, and the next tap would send the parcel there before
   * the passenger has noticed.
   */
  let mayTakeFirst = keptId === undefined

  function choose(address?: ReceiveAddress) {
    addressInfo.value = address
    if (address) chosenId.value = address.id
    isInDoubt.value = false
  }

  const take = (addresses: ReceiveAddress[]) =>
    choose(addresses.find(({ id }) => isSameId(id, chosenId.value)) ?? (mayTakeFirst ? firstOf(addresses) : undefined))

  async function renew() {
    begin()
    try {
      take(await newest(getAddressList()))
    } catch (failure) {
      endFailed(failure)
      rethrowBug(failure)
    }
  }

  /** Loads the addresses after a refused order, since the chosen one may have been deleted on another phone. */
  function check() {
    mayTakeFirst = chosenId.value === undefined
    isInDoubt.value = true
    return renew()
  }

  /**
   * Looks at the address once more, since an order names only its id. One that was edited on another phone shows anew.
   * The back end refuses one that was deleted there.
   */
  async function hasMoved(): Promise<boolean> {
    const shown = addressInfo.value
    const now = (await lookAgain(getAddressList))?.find(({ id }) => isSameId(id, shown?.id))
    if (!shown || !now || destinationOf(now) === destinationOf(shown)) return false
    choose(now)
    return true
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
    retry: renew,
    check,
    hasMoved,
    handleGoAddressPage,
  }
}
