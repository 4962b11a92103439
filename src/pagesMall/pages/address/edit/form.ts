import type { MaterialOrderExpress, ReceiveAddress } from '@/common/api/mall'
import { NOBODY } from '@/features/mall/consignee'

export type AddressForm = Omit<ReceiveAddress, 'id'> & Partial<Pick<ReceiveAddress, 'id'>>

export const NEW_ADDRESS: AddressForm = {
  ...NOBODY,
  type: '0',
  provinceCode: '',
  provinceName: '',
  cityCode: '',
  cityName: '',
  countyCode: '',
  countyName: '',
  address: '',
  isDefault: 0,
}

const WRITTEN = ['userName', 'phoneAreaCode', 'phone', 'address'] as const

/** The form's fields as texts. The back end sends null for an empty one. */
export function formOf(address: Partial<AddressForm>): AddressForm {
  const form = { ...NEW_ADDRESS, ...address }
  for (const field of WRITTEN) form[field] = String(form[field] || NEW_ADDRESS[field])
  return form
}

export const formOfOrder = (express: Partial<MaterialOrderExpress>) =>
  formOf({
    userName: express.receiveUserName,
    phoneAreaCode: express.receivePhoneAreaCode,
    phone: express.receivePhone,
    provinceName: express.receiveProvinceName,
    cityName: express.receiveCityName,
    countyName: express.receiveCountyName,
    address: express.receiveAddress,
  })

/** The changed address of an order. Its region stays, since the postage depends on it. */
export const changedExpress = (express: MaterialOrderExpress, form: AddressForm): MaterialOrderExpress => ({
  ...express,
  receiveUserName: form.userName,
  receivePhone: form.phone,
  receivePhoneAreaCode: form.phoneAreaCode,
  receiveAddress: form.address,
})

/** Whether the address is in the list. It may have been added although the answer was lost. */
export const isAmong = (list: ReceiveAddress[], form: AddressForm) =>
  list.some((saved) =>
    ([...WRITTEN, 'countyCode'] as const).every((field) => String(saved[field] ?? '') === String(form[field] ?? '')),
  )
