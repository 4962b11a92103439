import { expect, it } from 'vitest'
import type { PayChannel } from '@/common/api/pay'
import { offeredChannels } from '@/features/payment/channels'
import { icbcTexts, isAppMissing, withCards } from './cards'

const all = [
  { id: 1, type: 3 },
  { id: 2, type: 1 },
  { id: 3, type: 2 },
  { id: 4, type: 1 },
] as PayChannel[]
const card = (cardType: number, priority: number) => ({ cardType, priority })

it.each([
  ['no card', [], ['1 free', '2 free']],
  ['a single card is the preferred one', [card(2, 0)], ['1 free', '2 priority 1']],
  ['two cards', [card(1, 1), card(2, 0)], ['1 priority 1', '2 priority 0']],
  ['a card of a bank that is not shown counts too', [card(3, 1), card(2, 0)], ['1 free', '2 priority 0']],
])('%s', (_, cards, expected) => {
  const rows = withCards(offeredChannels(all, [], 'senseless'), cards)
  expect(rows.map(({ id, isbind, priority }) => `${id} ${isbind ? `priority ${priority}` : 'free'}`)).toEqual(expected)
})

it('hands ICBC all fields to sign, and seven in their order to let go', () => {
  const data = { token: 't', more: 1, openUrl: 'u', merID: 'm', appID: 'a', appCustID: 'c', areaCode: '0119' }
  expect(icbcTexts(data)).toEqual({
    icbCParams:
      '{"token":"t","more":1,"openUrl":"u","merID":"m","appID":"a","appCustID":"c","areaCode":"0119","dse_locale":"zh-CN"}',
    icbUnBindCParams:
      '{"areaCode":"0119","appCustID":"c","appID":"a","merID":"m","dse_locale":"zh-CN","token":"t","openUrl":"u"}',
  })
})

it.each([
  [-2, 'payMange', true],
  ['-2', 'singWithHold', true],
  [-3, 'sendContract', true],
  [-3, 'singWithHold', false],
  ['{"resultCode":0}', 'sendContract', false],
])('%s after %s means a missing app: %s', (result, type, expected) => {
  expect(isAppMissing({ result, type })).toBe(expected)
})
