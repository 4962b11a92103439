import { randomBytes } from 'node:crypto'
import type { Context, Handler } from 'hono'
import { refuse } from './reply'
import { slice } from './world'

export type PhoneNumber = { phone: string; phoneAreaCode: string }

export type Customer = PhoneNumber & {
  id: number
  name: string
  avatar: string
  sex: number
  birthday: string
  roleType: number
  /** 2 has rides in the dispatch system's history. */
  type: 1 | 2
  /** The id that names this passenger in an invitation to register. */
  inviterId: number
}

/** A WeChat or Apple identity. It has no customer until a phone number is bound to it. */
export type CustomerOauth = { id: number; source: 'wechat' | 'apple'; identity: string; customerId: number | null }

/** All passengers, their tokens and their other identities. */
export const passengers = slice('passengers', () => ({
  lastId: 1000,
  customers: [] as Customer[],
  tokens: {} as Record<string, number>,
  oauths: [] as CustomerOauth[],
}))

export const newId = () => ++passengers().lastId

const PHONES: Record<string, RegExp> = { '00853': /^\d{8}$/, '00852': /^\d{8}$/, '0086': /^1[3-9]\d{9}$/ }

export const isPhone = ({ phone = '', phoneAreaCode = '' }: Partial<PhoneNumber>) =>
  PHONES[phoneAreaCode]?.test(phone) ?? false

export const isSamePhone = (one: PhoneNumber, other: PhoneNumber) =>
  one.phone === other.phone && one.phoneAreaCode === other.phoneAreaCode

/** Finds a passenger by the phone number. The first sign-in of a number opens its account. */
export function customerByPhone({ phone, phoneAreaCode }: PhoneNumber): Customer {
  const { customers } = passengers()
  const known = customers.find((customer) => isSamePhone(customer, { phone, phoneAreaCode }))
  if (known) return known
  const id = newId()
  const customer: Customer = {
    id,
    name: `乘客${phone.slice(-4)}`,
    phone,
    phoneAreaCode,
    avatar: '',
    sex: 1,
    birthday: '',
    roleType: 0,
    type: 1,
    inviterId: 700_000 + id,
  }
  customers.push(customer)
  return customer
}

export function newToken(customer: Customer): string {
  const token = randomBytes(16).toString('hex')
  passengers().tokens[token] = customer.id
  return token
}

export function forget(customer: Customer) {
  const all = passengers()
  all.customers = all.customers.filter((other) => other !== customer)
  all.oauths = all.oauths.filter((oauth) => oauth.customerId !== customer.id)
  all.tokens = Object.fromEntries(Object.entries(all.tokens).filter(([, id]) => id !== customer.id))
}

export const tokenOf = (context: Context) => context.req.header('authorization') ?? ''

export function passengerByToken(token: string): Customer | undefined {
  const { customers, tokens } = passengers()
  return customers.find((customer) => customer.id === tokens[token])
}

/** The passenger whose token a call carries; null if the token is unknown or has expired. */
export const passengerOf = (context: Context): Customer | null => passengerByToken(tokenOf(context)) ?? null

type Answer = (context: Context, passenger: Customer) => Response | Promise<Response>

/** Answers a signed-in passenger. Anybody else is sent to the sign-in. */
export const forPassenger =
  (answer: Answer): Handler =>
  (context) => {
    const passenger = passengerOf(context)
    return passenger ? answer(context, passenger) : refuse(context, '登錄狀態已過期，請重新登錄', 401)
  }

/** The passenger who signed in last and is still signed in. */
export function lastPassenger(): Customer | undefined {
  const { customers, tokens } = passengers()
  const id = Object.values(tokens).at(-1)
  return customers.find((customer) => customer.id === id)
}
