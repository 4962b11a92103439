/*
 * Answers Tencent's place suggestions from the same addresses as the AMap calls. The signature is
 * checked first, then whether the key is used up, and only then does the search run. Failures are
 * JSON replies with a `status` other than 0.
 */
import { createHash } from 'node:crypto'
import type { Context } from 'hono'
import type { Calls } from '../business'
import { findAddresses, isInMacau, isMacauRegion, streetOf } from '../city/addresses'
import type { Name } from '../city/outline'
import { MACAU, ZHUHAI } from '../city/places'
import { SIGNING_KEYS, spentMapKeys } from './keys'

const MOST_PLACES = 10

/** Whether a request is signed. The signature is made over the plain text, not over the encoded one. */
function isSigned(context: Context, path: string): boolean {
  // `sig` can't be part of the text that it signs, so it is taken out first.
  const { sig, ...parts } = context.req.query()
  // Sorting makes the order of the query's parameters irrelevant. The keys K and Tea for `key` and
  // `keyword` give `/ws/place/v1/suggestion?key=K&keyword=Tea`, with the secret added at the end.
  const names = Object.keys(parts).sort()
  const text = `${path}?${names.map((name) => `${name}=${parts[name]}`).join('&')}`
  return SIGNING_KEYS.some(
    (secret) =>
      createHash('md5')
        .update(text + secret)
        .digest('hex') === sig,
  )
}

function suggestion(context: Context) {
  const { key = '', keyword = '', language, region } = context.req.query()
  // The path is given without the sandbox's own `/tencent-api` prefix, which the signer doesn't
  // include.
  if (!isSigned(context, '/ws/place/v1/suggestion')) return context.json({ status: 111, message: '签名验证失败' })
  if (spentMapKeys().includes(key)) return context.json({ status: 121, message: '此key每日调用量已达到上限' })
  const say = (name: Name) => (language === 'en' ? name.en : name.hant)
  const places = findAddresses(keyword).filter((address) => !region || isInMacau(address) === isMacauRegion(region))
  // The cut comes before counting, so `count` is at most ten and not the number of matches.
  const data = places.slice(0, MOST_PLACES).map((address) => ({
    id: address.id,
    title: say(address.name),
    address: say(isInMacau(address) ? MACAU : ZHUHAI) + say(streetOf(address) ?? { hant: '', en: '' }),
    adcode: Number(address.region.adcode),
    location: { lat: address.point[1], lng: address.point[0] },
  }))
  return context.json({ status: 0, message: 'query ok', count: data.length, data })
}

/** Tencent's suggestions, which need a signed request. */
export const tencentCalls: Calls = (api) => {
  api.get('/tencent-api/ws/place/v1/suggestion', suggestion)
}
