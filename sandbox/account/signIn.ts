import type { Context } from 'hono'
import type { Calls } from '../business'
import {
  type CustomerOauth,
  type PhoneNumber,
  customerByPhone,
  forPassenger,
  isPhone,
  newId,
  newToken,
  passengers,
  tokenOf,
} from '../passengers'
import { bodyOf, ok, refuse } from '../reply'
import { slice } from '../world'
import { drawPuzzle, fits } from './puzzle'
import { WRONG_CODE, sendCode, smsList, takeCode } from './sms'

type SwipeCheck = PhoneNumber & { imgSwipeXPosition: number }
type SignIn = PhoneNumber & { code: string; customerOauthId: number | string }
type OauthSignIn = { source: CustomerOauth['source']; code: string }

const NO_PHONE_YET = 1001

/** The place of the gap in each phone number's newest puzzle. */
const gaps = slice<Record<string, number>>('gaps', () => ({}))
const h5Codes = slice<Record<string, string>>('h5Codes', () => ({}))

const keyOf = ({ phone, phoneAreaCode }: PhoneNumber) => phoneAreaCode + phone

/** Checks the answer to a puzzle. A right answer uses the puzzle up. */
export async function checkPuzzle(context: Context) {
  const body = (await bodyOf<SwipeCheck>(context)) as SwipeCheck
  const gap = gaps()[keyOf(body)]
  if (gap === undefined) return refuse(context, '驗證圖片已過期，請換一張')
  if (!fits(body.imgSwipeXPosition, gap)) return refuse(context, '拼圖位置有偏差，請重試')
  delete gaps()[keyOf(body)]
  sendCode(context, body)
  return ok(context)
}

async function signIn(context: Context) {
  const body = (await bodyOf<SignIn>(context)) as SignIn
  const oauth = passengers().oauths.find(({ id }) => String(id) === String(body.customerOauthId))
  if (body.customerOauthId && !oauth) return refuse(context, '授權已失效，請重新授權')
  if (!takeCode(body, body.code)) return refuse(context, WRONG_CODE)
  const customer = customerByPhone(body)
  if (oauth) oauth.customerId = customer.id
  return ok(context, { access_token: newToken(customer) })
}

async function signInByOauth(context: Context) {
  const { source, code: identity } = await bodyOf<OauthSignIn>(context)
  if (!source || !identity) return refuse(context, '授權失敗')
  const { oauths, customers } = passengers()
  const known = oauths.find((oauth) => oauth.source === source && oauth.identity === identity)
  const customer = customers.find(({ id }) => id === known?.customerId)
  if (customer) return ok(context, { access_token: newToken(customer) })
  const oauth = known ?? { id: newId(), source, identity, customerId: null }
  if (!known) oauths.push(oauth)
  return context.json({ code: NO_PHONE_YET, msg: '請綁定手機號', data: String(oauth.id) })
}

export const signInCalls: Calls = (api) => {
  api.post('/prod-api/auth/getImgSwipe', async (context) => {
    const body = (await bodyOf<PhoneNumber>(context)) as PhoneNumber
    if (!isPhone(body)) return refuse(context, '手機號格式有誤')
    const { gap, image } = drawPuzzle()
    gaps()[keyOf(body)] = gap
    return ok(context, image)
  })
  api.post('/prod-api/auth/sendCaptcha', checkPuzzle)
  api.post('/prod-api/auth/app/login', signIn)
  api.post('/prod-api/auth/app/oauthLogin', signInByOauth)
  api.post('/prod-api/auth/app/logout', (context) => {
    delete passengers().tokens[tokenOf(context)]
    return ok(context)
  })

  // A one-time code carries a sign-in to another of the operator's apps.
  api.post(
    '/prod-api/auth/app/createH5AuthCode',
    forPassenger((context, passenger) => {
      const code = crypto.randomUUID()
      h5Codes()[code] = newToken(passenger)
      return ok(context, code)
    }),
  )
  api.post('/prod-api/auth/app/exchangeH5Token', async (context) => {
    const { code = '' } = await bodyOf<{ code: string }>(context)
    const token = h5Codes()[code]
    delete h5Codes()[code]
    return token ? ok(context, token) : refuse(context, '授權碼已失效')
  })

  api.get('/sandbox/sms', (context) => ok(context, smsList()))
  /** The place of the gap, for tests that drag the piece. */
  api.get('/sandbox/gap/:number', (context) => ok(context, gaps()[context.req.param('number')]))
  /** Signs a passenger in without the app's sign-in pages. */
  api.post('/sandbox/sign-in', async (context) => {
    const { phone = '66881234', phoneAreaCode = '00853', ...fields } = await bodyOf<PhoneNumber>(context)
    const user = Object.assign(customerByPhone({ phone, phoneAreaCode }), fields)
    return ok(context, { token: newToken(user), user })
  })
  /** Ends every sign-in of this world, as if its time had run out. */
  api.post('/sandbox/expire-tokens', (context) => {
    passengers().tokens = {}
    return ok(context)
  })
}
