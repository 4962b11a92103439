import type { MaterialOrderExpress } from '@/common/api/mall'
import { PHONE_AREA_CODE } from '@/common/const/common'
import { phoneText } from '@/common/text/phoneText'

/** The person who receives the goods, at the door or in a store. */
export type Consignee = { userName: string; phoneAreaCode: string; phone: string }

export const NOBODY: Consignee = { userName: '', phoneAreaCode: PHONE_AREA_CODE.macao, phone: '' }

type Express = Partial<MaterialOrderExpress>

/** The address of a parcel, from the province down to the door. */
export const addressText = (to: Express, between = ' ') =>
  [to.receiveProvinceName, to.receiveCityName, to.receiveCountyName, to.receiveAddress].filter(Boolean).join(between)

export const consigneeText = (to: Express) =>
  `${to.receiveUserName ?? ''} ${phoneText(to.receivePhoneAreaCode, to.receivePhone)}`.trim()
