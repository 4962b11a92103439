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

/** What is written in is text, whatever came: the back end sends null for what is empty. */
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

/** The region stays: the postage was worked out for it. */
export const changedExpress = (express: MaterialOrderExpress, form: AddressForm): MaterialOrderExpress => ({
  ...express,
  receiveUserName: form.userName,
  receivePhone: form.phone,
  receivePhoneAreaCode: form.phoneAreaCode,
  receiveAddress: form.address,
})

/** Whether the address was added, although the answer to that was lost. */
export const isAmong = (list: ReceiveAddress[], form: AddressForm) =>
  list.some((saved) =>
    ([...WRITTEN, 'countyCode'] as const).every((field) => String(saved[field] ?? '') === String(form[field] ?? '')),
  )
