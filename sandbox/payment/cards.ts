import { randomBytes } from 'node:crypto'
import { defineSwitch } from '../business'
import { SECOND, now } from '../clock'
import { slice } from '../world'

/** A bound card. `cardType` is the bank's channel. */
type Card = { customerId: number; cardType: number }
/** The bank's record of whose card is being bound. */
export type Contract = Card & { id: string }

export const BANK = { china: 1, icbc: 2, taiFung: 3 }

export const wallet = slice('cards', () => ({
  /** The bound cards. The first one of each passenger is the preferred one. */
  cards: [] as Card[],
  contracts: [] as Contract[],
  /** Changes that the bank knows and the operator doesn't yet. */
  news: [] as (Card & { isBound: boolean; at: number })[],
}))

export const telling = defineSwitch<number | null>('payment.cards', 'Banks tell of a signed or unsigned card', {
  'after 4 s': 4 * SECOND,
  'after 20 s': 20 * SECOND,
  never: null,
})

const isSame = (one: Card, other: Card) => one.customerId === other.customerId && one.cardType === other.cardType

export const cardsOf = (passengerId: number) => wallet().cards.filter(({ customerId }) => customerId === passengerId)
export const isBound = (card: Card) => wallet().cards.some((other) => isSame(card, other))

export function bind({ customerId, cardType }: Card) {
  if (!isBound({ customerId, cardType })) wallet().cards.push({ customerId, cardType })
}

export function unbind(card: Card) {
  wallet().cards = wallet().cards.filter((other) => !isSame(card, other))
}

export function prefer(card: Card) {
  unbind(card)
  wallet().cards.unshift(card)
}

/** The contract for a passenger and a bank. There is only one. */
export function contractFor(card: Card): Contract {
  const { contracts } = wallet()
  const known = contracts.find((contract) => isSame(contract, card))
  if (known) return known
  contracts.push({ ...card, id: randomBytes(8).toString('hex') })
  return contracts.at(-1)!
}

export const contractOf = (id: unknown, cardType: number) =>
  wallet().contracts.find((contract) => contract.id === id && contract.cardType === cardType)

/** Notes that the passenger has finished at the bank. */
export function finish({ customerId, cardType }: Contract, isBound: boolean) {
  const delay = telling.value()
  if (delay !== null) wallet().news.push({ customerId, cardType, isBound, at: now() + delay })
}

export function hearBanks() {
  const due = wallet().news.filter(({ at }) => at <= now())
  for (const news of due) (news.isBound ? bind : unbind)(news)
  wallet().news = wallet().news.filter((news) => !due.includes(news))
}
