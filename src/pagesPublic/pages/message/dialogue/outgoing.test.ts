import { expect, it } from 'vitest'
import type { NewMessage, RideOrderMessage } from '@/common/api/chat'
import { stillOut } from './outgoing'

const mine = (id: number, originalMessage: string) =>
  ({ id, messageType: 0, receiverType: 2, originalMessage }) as RideOrderMessage
const drivers = (id: number, text: string) => ({ ...mine(id, text), receiverType: 1 }) as RideOrderMessage
const picture = (id: number, file: string) =>
  ({ id, messageType: 1, receiverType: 2, messageTw: file, originalMessage: '' }) as RideOrderMessage

const OK = { messageType: 0, messageTw: '好', messageCn: '好', messageEn: 'OK', originalMessage: 'OK' } as const
const PHRASE = { messageType: 0, messageTemplateId: 3, originalMessage: '請稍等' } as const
const PICTURE = { messageType: 1, messageTw: 7001 } as const

it.each<{ name: string; sent: NewMessage[]; before?: RideOrderMessage[]; after?: RideOrderMessage[]; left: number }>([
  { name: 'a text', sent: [OK], before: [], after: [mine(1, 'OK')], left: 0 },
  { name: 'a phrase', sent: [PHRASE], before: [], after: [mine(1, '請稍等')], left: 0 },
  { name: 'a picture', sent: [PICTURE], before: [], after: [picture(1, '7001')], left: 0 },
  { name: 'another picture', sent: [PICTURE], before: [], after: [picture(1, '7002')], left: 1 },
  { name: 'an older message like it', sent: [OK], before: [mine(1, 'OK')], after: [mine(1, 'OK')], left: 1 },
  { name: 'a second one like it', sent: [OK], before: [mine(1, 'OK')], after: [mine(1, 'OK'), mine(2, 'OK')], left: 0 },
  { name: 'one of two', sent: [OK, { ...OK }], before: [], after: [mine(1, 'OK')], left: 1 },
  { name: 'the driver’s', sent: [OK], before: [], after: [drivers(1, 'OK')], left: 1 },
  { name: 'the first history', sent: [OK], after: [mine(1, 'OK')], left: 1 },
  { name: 'another driver', sent: [OK], before: [], left: 1 },
])('of what was sent, $name leaves $left out', ({ sent, before, after, left }) => {
  const out = sent.map((message) => ({ message }))
  expect(stillOut(out, before, after)).toEqual(out.slice(out.length - left))
})
