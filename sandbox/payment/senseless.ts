import type { Context } from 'hono'
import type { BoundCard, CardBinding, IcbcSignData } from '../../src/common/api/taxi'
import type { Button, Calls, List } from '../business'
import type { Order } from '../order/book'
import { forPassenger, passengers } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { worldOf } from '../world'
import { begin, signatureOf, takeMoney } from './attempts'
import { BANK, type Contract, bind, cardsOf, contractFor, isBound, prefer, unbind, wallet } from './cards'
import { channelOf, payTypeOf } from './channels'
import { after, senselessCouponFor } from './coupons'

/** The app trusts this site as little as a real bank's. */
const BANK_SITE = 'http://stranger.localhost/sandbox/bank'

/** Lets the preferred card pay a fare at the end of the ride. Without a card the passenger pays it in the cashier. */
export function chargeCard(order: Order) {
  const passenger = passengers().customers.find(({ id }) => id === order.customerId)
  const [card] = cardsOf(order.customerId)
  if (!passenger || !card) return
  const payCoupon = senselessCouponFor(passenger, order, card.cardType)
  takeMoney(begin(order, { payType: payTypeOf(card.cardType), amount: after(order.amount, payCoupon), payCoupon }))
}

function papersOf({ id, cardType }: Contract, context: Context): CardBinding {
  if (cardType === BANK.taiFung) return { preContractId: id, sign: signatureOf(id) }
  // The address names the world, since the bank's site doesn't get the app's cookie.
  return { url: `${BANK_SITE}/sign/${id}?${new URLSearchParams({ world: worldOf(context) ?? '' })}` }
}

/** Answers a call that changes one of the passenger's bound cards. */
const changing = (change: typeof prefer, banks: number[]) =>
  forPassenger(async (context, { id }) => {
    const card = { customerId: id, cardType: Number((await bodyOf(context)).searchType) }
    if (!isBound(card)) return refuse(context, '未綁定該銀行卡')
    if (!banks.includes(card.cardType)) return refuse(context, '請前往銀行應用辦理')
    change(card)
    return ok(context)
  })

export const cardCalls: Calls = (api) => {
  api.get(
    '/prod-api/app/livery/queryBindCardList',
    forPassenger((context, { id }) =>
      ok(
        context,
        cardsOf(id).map(({ cardType }, place): BoundCard => ({ cardType, priority: place === 0 ? 1 : 0 })),
      ),
    ),
  )
  api.post(
    '/prod-api/app/livery/bindingCard',
    forPassenger(async (context, { id }) => {
      const body = await bodyOf(context)
      const missing = lacking(body, ['search', 'searchType'])
      if (missing) return refuseLacking(context, missing)
      const card = { customerId: id, cardType: Number(body.searchType) }
      if (![BANK.china, BANK.taiFung].includes(card.cardType)) return refuse(context, '不支持的銀行')
      return isBound(card) ? refuse(context, '已綁定該銀行卡') : ok(context, papersOf(contractFor(card), context))
    }),
  )
  api.post('/prod-api/app/livery/unbindCard', changing(unbind, [BANK.china, BANK.taiFung]))
  api.post('/prod-api/app/livery/setPriority', changing(prefer, Object.values(BANK)))
  api.get(
    '/prod-api/app/livery/getICBCSignWithHoldData',
    forPassenger((context, { id }) => {
      const token = contractFor({ customerId: id, cardType: BANK.icbc }).id
      const merchant = { areaCode: '0119', appID: 'sandbox', merID: 'M1', openUrl: 'quvano://' }
      return ok(context, { ...merchant, appCustID: `C${id}`, token } satisfies IcbcSignData)
    }),
  )
  api.get(
    '/prod-api/app/livery/queryUserSignICBCWithHold',
    forPassenger((context, { id }) => ok(context, isBound({ customerId: id, cardType: BANK.icbc }))),
  )
}

export const cardsButton: Button = {
  name: 'payment.bindCards',
  title: 'Bind a card at each of the three banks',
  press({ id }) {
    for (const cardType of Object.values(BANK)) bind({ customerId: id, cardType })
    return '/pages/personal/senSelessPayment/senSelessPayment'
  },
}

export const cardList: List = {
  name: 'payment.boundCards',
  title: 'Cards that pay without a tap, each passenger’s preferred one first',
  lines: () =>
    wallet().cards.map(({ customerId, cardType }) => ({
      text: `passenger ${customerId} · ${channelOf(payTypeOf(cardType))!.onlineNameEn}`,
    })),
}
