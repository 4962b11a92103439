/*
 * Keeps the delivery addresses of each passenger and answers the calls that list, add, change and
 * remove them. Lookups, saving and removal go through `addressesOf`, which creates a passenger's
 * list on first use, so the samples are in place before anything else happens to it. It hands out
 * the stored list itself, and changes are made right in there. Adding and editing share `save`,
 * which sees to it that at most one address is the default; there may be none.
 */
import type { Context } from 'hono'
import type { ReceiveAddress } from '../../src/common/api/mall'
import type { Button, Calls } from '../business'
import { type Customer, forPassenger, isPhone, newId } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking, rows } from '../reply'
import { slice } from '../world'
import { country, regionByCodes } from './regions'

const CALL = '/prod-api/app/bizLifeMaterialReceiveAddress'
export const NO_SUCH_ADDRESS = '收貨地址不存在'

/** The addresses by the passenger's id. */
const saved = slice<Record<number, ReceiveAddress[]>>('receiveAddresses', () => ({}))

/**
 * The codes must name a known region. The `!` only quiets the compiler: if nothing is found, the
 * spread adds nothing and the address has no region.
 */
function sample({ phone, phoneAreaCode }: Customer, address: string, ...codes: string[]): ReceiveAddress {
  const consignee = { userName: '陳嘉欣', phone, phoneAreaCode }
  return { id: newId(), type: '0', ...consignee, ...regionByCodes(...codes)!, address, isDefault: 0 }
}

/**
 * The passenger's addresses, the default one first. Each passenger begins with two: one in Macau and one across the
 * border.
 */
export function addressesOf(passenger: Customer): ReceiveAddress[] {
  const addresses = (saved()[passenger.id] ??= [
    { ...sample(passenger, '新馬路 88 號 3 樓 B 座', '820000', '820100', '820003'), isDefault: 1 },
    sample(passenger, '情侶南路 218 號海灣花園 6 棟 1203', '440000', '440400', '440402'),
  ])
  // Sorts the stored array in place and returns it, so callers can add to it directly. The sort is
  // stable, so the addresses behind the default keep their order.
  return addresses.sort((one, other) => other.isDefault - one.isDefault)
}

/**
 * Compares as text, because an id from the path is a string while the stored one is a number.
 */
export const addressOf = (passenger: Customer, id: unknown) =>
  addressesOf(passenger).find((address) => String(address.id) === String(id))

/** Saves an address: a changed one if `known` is given, otherwise a new one. */
function save(context: Context, passenger: Customer, body: Partial<ReceiveAddress>, known?: ReceiveAddress) {
  const missing = lacking(body, ['type', 'userName', 'phoneAreaCode', 'phone', 'provinceCode', 'address', 'isDefault'])
  if (missing) return refuseLacking(context, missing)
  if (!isPhone(body)) return refuse(context, '手機號碼格式不正確')
  // City and county aren't among the required fields above, so it is this lookup that decides
  // whether the codes given are enough.
  const region = regionByCodes(body.provinceCode, body.cityCode, body.countyCode)
  if (!region) return refuse(context, '所在地區不正確')

  const { type, userName, phoneAreaCode, phone, address } = body as ReceiveAddress
  // Accepts 1 and '1'; anything else counts as not the default.
  const isDefault = Number(body.isDefault) === 1 ? 1 : 0
  // Picks the fields by name, so an `id` or a stray field in the body doesn't get into the stored
  // address. The region's fields come from the lookup, not from the body.
  const fields = { type, userName, phoneAreaCode, phone, ...region, address, isDefault } as const
  const addresses = addressesOf(passenger)
  // Must come before the assignment below: `known` is in this list too, and would lose its new
  // default mark if the others were cleared afterwards.
  if (isDefault) for (const other of addresses) other.isDefault = 0
  if (known) Object.assign(known, fields)
  else addresses.unshift({ id: newId(), ...fields })
  return ok(context)
}

export const addressCalls: Calls = (api) => {
  api.get('/prod-api/app/sysAdmin/treeList', (context) => rows(context, [country]))
  api.get(
    `${CALL}/list`,
    forPassenger((context, passenger) => ok(context, addressesOf(passenger))),
  )
  api.get(
    `${CALL}/getInfo/:id`,
    forPassenger((context, passenger) => {
      const address = addressOf(passenger, context.req.param('id'))
      return address ? ok(context, address) : refuse(context, NO_SUCH_ADDRESS)
    }),
  )
  api.post(
    `${CALL}/add`,
    forPassenger(async (context, passenger) => save(context, passenger, await bodyOf<ReceiveAddress>(context))),
  )
  api.put(
    `${CALL}/edit`,
    forPassenger(async (context, passenger) => {
      const body = await bodyOf<ReceiveAddress>(context)
      // A body without an id matches no address and is refused as unknown, so an edit never adds
      // one.
      const known = addressOf(passenger, body.id)
      return known ? save(context, passenger, body, known) : refuse(context, NO_SUCH_ADDRESS)
    }),
  )
  api.delete(
    `${CALL}/remove/:id`,
    forPassenger((context, passenger) => {
      const gone = addressOf(passenger, context.req.param('id'))
      if (!gone) return refuse(context, NO_SUCH_ADDRESS)
      saved()[passenger.id] = addressesOf(passenger).filter((address) => address !== gone)
      return ok(context)
    }),
  )
}

export const addressButtons: Button[] = [
  {
    name: 'mall.farAddress',
    title: 'Save an address in Hainan, where nothing is delivered',
    // Goes to the end and isn't the default, so the passenger's chosen address stays first.
    press: (passenger) =>
      void addressesOf(passenger).push(sample(passenger, '三亞灣路 66 號', '460000', '460200', '460204')),
  },
  {
    name: 'mall.noAddress',
    title: 'Delete all delivery addresses',
    // Sets an empty list rather than removing the entry, because `addressesOf` would fill a
    // missing one with the two samples again.
    press: (passenger) => void (saved()[passenger.id] = []),
  },
]
