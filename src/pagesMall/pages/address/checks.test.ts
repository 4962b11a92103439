import { expect, it } from 'vitest'
import { faultOfAddress } from './checks'
import { formOf } from './edit/form'

const WHOLE = {
  userName: '陳',
  phone: '66123456',
  provinceCode: '810000',
  provinceName: '香港',
  address: '彌敦道 1 號',
}

it.each<[object, string | undefined]>([
  [{}, undefined],
  [{ userName: ' ', phone: '' }, 'mall.address.consigneeTip'],
  [{ phone: null, provinceCode: '' }, 'mall.address.phoneTip'],
  [{ phoneAreaCode: '0086', address: '' }, 'common.verification.phoneError'],
  [{ phoneAreaCode: '0086', phone: '13800138000' }, undefined],
  [{ provinceCode: '', address: '' }, 'mall.address.areaTip'],
  [{ address: '  ' }, 'mall.address.addressTip'],
])('an address with %j is answered by %s', (changes, fault) =>
  expect(faultOfAddress(formOf({ ...WHOLE, ...changes }))).toBe(fault),
)
