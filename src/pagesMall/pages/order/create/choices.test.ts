import { expect, it } from 'vitest'
import { consigneesOf, waysOf, withChoices } from './choices'
import { BOTH, type Group, MAIL, PICKUP } from './groups'

const group = (fields: Partial<Group>) =>
  ({
    businessId: 61,
    deliveryType: BOTH,
    expressType: PICKUP,
    selfPickupStoreId: 1,
    spStoreName: '新馬路店',
    spUserName: '',
    spAreaCode: '',
    spPhone: '',
    lines: [],
    ...fields,
  }) as Group

const CHOSEN = group({ expressType: MAIL, selfPickupStoreId: 2, spStoreName: '氹仔店', spUserName: '黃美玲' })

it('brings back how each merchant’s goods were wanted', () => {
  const back = withChoices([group({}), group({ businessId: 66 })], waysOf([CHOSEN]), consigneesOf([CHOSEN]))
  expect(back).toEqual([CHOSEN, group({ businessId: 66 })])
})

it('mails no goods that can only be fetched by now', () => {
  expect(withChoices([group({ deliveryType: PICKUP })], waysOf([CHOSEN]))).toMatchObject([{ expressType: PICKUP }])
})

it('keeps nobody’s name when nobody was named', () => expect(consigneesOf([group({})])).toBeUndefined())
