import type { MaterialSaleOrder } from '@/common/api/mall'
import { ADDRESS_FORM, type PickUpData, STORE_CHOICE } from '@/features/mall/addressPages'
import { NOBODY } from '@/features/mall/consignee'
import { navigateTo, pageUrl } from '@/shell/navigation'

export async function handleGoAddressPage({ express }: MaterialSaleOrder, onChanged: () => void) {
  const { channel } = await navigateTo(pageUrl(ADDRESS_FORM, { pType: 'update', info: express ?? {} }))
  channel.on('productAddressUpdate', onChanged)
}

export async function handleGoStorePage(order: MaterialSaleOrder, onChanged: () => void) {
  const { id, businessId, selfPickupStoreId: storeId, spUserName, spAreaCode, spPhone } = order
  const pickUpData: PickUpData = {
    id,
    userName: spUserName ?? '',
    phoneAreaCode: spAreaCode || NOBODY.phoneAreaCode,
    phone: spPhone ?? '',
  }
  const { channel } = await navigateTo(pageUrl(STORE_CHOICE, { pType: 'update', businessId, storeId, pickUpData }))
  channel.on('productStoreUpdate', onChanged)
}
