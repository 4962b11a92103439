import type { CustomerAddress } from '../../src/common/api/customer'
import type { Button, Calls } from '../business'
import { type Customer, forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { slice } from '../world'

const HOME: CustomerAddress = { type: 1, address: '三盞燈', lat: '22.200660', lon: '113.550800', adCode: '820004' }
const WORK: CustomerAddress = { type: 2, address: '中華廣場', lat: '22.187870', lon: '113.546910', adCode: '820003' }

/** The addresses by the passenger's id. Each passenger begins with a home address and without a place of work. */
const saved = slice<Record<number, CustomerAddress[]>>('customerAddresses', () => ({}))
const addressesOf = ({ id }: Customer) => saved()[id] ?? [HOME]

function remove(passenger: Customer, type: unknown) {
  return (saved()[passenger.id] = addressesOf(passenger).filter((address) => address.type !== Number(type)))
}

const isType = (type: unknown) => [1, 2].includes(Number(type))

/** Home and work: one address of each type. */
export const addressCalls: Calls = (api) => {
  api.get(
    '/prod-api/app/customer/address/list',
    forPassenger((context, passenger) => {
      const type = context.req.query('type')
      if (!isType(type)) return refuseLacking(context, 'type')
      return ok(
        context,
        addressesOf(passenger).filter((address) => address.type === Number(type)),
      )
    }),
  )
  api.post(
    '/prod-api/app/customer/address/set',
    forPassenger(async (context, passenger) => {
      const body = await bodyOf<CustomerAddress>(context)
      const missing = lacking(body, ['type', 'address', 'lat', 'lon', 'adCode'])
      if (missing) return refuseLacking(context, missing)
      if (!isType(body.type)) return refuse(context, '地址類型不正確')
      const { type, address, lat, lon, adCode } = body as CustomerAddress
      remove(passenger, type).push({ type: Number(type) === 1 ? 1 : 2, address, lat, lon, adCode })
      return ok(context)
    }),
  )
  api.post(
    '/prod-api/app/customer/address/remove',
    forPassenger(async (context, passenger) => {
      const { type } = await bodyOf<CustomerAddress>(context)
      if (!isType(type)) return refuseLacking(context, 'type')
      remove(passenger, type)
      return ok(context)
    }),
  )
}

export const saveWork: Button = {
  name: 'account.work',
  title: 'Save a place of work',
  press: (passenger) => void remove(passenger, WORK.type).push(WORK),
}
