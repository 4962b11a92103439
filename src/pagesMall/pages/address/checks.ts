import type { ReceiveAddress } from '@/common/api/mall'
import { clickPhoneNumber } from '@/common/phone/otherApps'
import type { Consignee } from '@/features/mall/consignee'

/** The keys of a form's two placeholders, which are also the messages about a missing entry. */
export type ConsigneeTips = { name: string; phone: string }

export const ADDRESS_TIPS: ConsigneeTips = { name: 'mall.address.consigneeTip', phone: 'mall.address.phoneTip' }
export const STORE_TIPS: ConsigneeTips = { name: 'mall.address.storeConsigneeTip', phone: 'mall.address.storePhoneTip' }

/** The key of the message about the first fault. */
export function faultOfConsignee({ userName, phone, phoneAreaCode }: Consignee, tips: ConsigneeTips) {
  if (!userName.trim()) return tips.name
  if (!phone) return tips.phone
  if (!clickPhoneNumber(phone, phoneAreaCode)) return 'common.verification.phoneError'
}

export function faultOfAddress(address: Omit<ReceiveAddress, 'id'>) {
  const fault = faultOfConsignee(address, ADDRESS_TIPS)
  if (fault) return fault
  if (!address.provinceCode || !address.provinceName) return 'mall.address.areaTip'
  if (!address.address.trim()) return 'mall.address.addressTip'
}
