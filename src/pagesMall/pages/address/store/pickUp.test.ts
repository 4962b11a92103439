import { beforeEach, expect, it } from 'vitest'
import { setStorage } from '@/platform/storage'
import { distanceOf, filledIn, storeConsignee } from './pickUp'

const LAST = { userName: '李', phoneAreaCode: '0086', phone: '13800138000' }

beforeEach(() => {
  setStorage('userInfo', { id: 7 })
  storeConsignee(LAST)
})

it.each([
  [undefined, LAST],
  [
    { userName: '陳', phoneAreaCode: '00853', phone: '' },
    { ...LAST, userName: '陳' },
  ],
  [
    { userName: '', phoneAreaCode: '00852', phone: '91234567' },
    { userName: '李', phoneAreaCode: '00852', phone: '91234567' },
  ],
])('fills only what is empty of %j', (given, form) => expect(filledIn(given)).toEqual(form))

it('gives the last consignee to no other account', () => {
  setStorage('userInfo', { id: 8 })
  expect(filledIn()).toEqual({ userName: '', phoneAreaCode: '00853', phone: '' })
})

it.each([
  [0, '0m'],
  [999.6, '999m'],
  ['1234', '1.2km'],
  [null, ''],
])('writes a distance of %s as "%s"', (metres, text) => expect(distanceOf(metres)).toBe(text))
