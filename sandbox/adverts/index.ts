/*
 * Answers the calls for adverts, draws their posters and counts the taps on them. One table of
 * placements yields both the list and the pictures: a row's index plus one is its advert's id and
 * the number in its picture's path, so the poster call gets back to the row by arithmetic alone.
 * Two adverts for the cars on the map are added by hand, outside this numbering. The list call
 * leaves out what the switch, the sign-in or the query rules out, and adds the tap counts, which
 * are the only state that the calls change.
 */
import type { Context } from 'hono'
import { type Business, type Calls, defineSwitch } from '../business'
import { passengerOf } from '../passengers'
import { bodyOf, ok } from '../reply'
import { slice } from '../world'
import { type Words, poster } from './poster'

/** 1 launch, 2 popup, 3 floating, 4 banner, 5 taxi on the map */
type Kind = '1' | '2' | '3' | '4' | '5'
/**
 * The three fields that a call can filter by are strings, even the numeric ones, because they are
 * compared with query parameters as they come.
 */
type Advert = {
  id: number
  adPage: string
  type: Kind
  bannerPosition: string
  pic: string
  url: string
  carType?: number
}

/** The words of a poster, and the page that a tap on it opens. */
type Offer = { words: Words; url?: string }

/**
 * An offer without a url makes an advert with an empty one. The spreads further down reuse a page
 * under other words, so a new url in `DEALS` also moves `OUTINGS`.
 */
const COACH: Offer = { words: ['快線直達香港', 'Coaches to Hong Kong'], url: '/pages/HkMacao/index' }
const AIRPORT: Offer = { words: ['落機即有車接', 'Be met at the airport'], url: '/pages/travel/macao' }
const TAXI: Offer = { words: ['落雨都叫到車', 'A taxi, rain or shine'] }
const DEALS: Offer = { words: ['美食低至五折', 'Dine at up to half price'], url: '/pages/life/business/purchase' }
const OUTINGS: Offer = { ...DEALS, words: ['週末遊澳門', 'A weekend in Macau'] }
const MALL: Offer = { words: ['手信送到家', 'Gifts to your door'], url: '/pagesMall/pages/product/index' }
const FOOD_GIFTS: Offer = { ...MALL, url: `${MALL.url}?typeId=12` }
const HAMPER: Offer = { words: ['禮籃領券再減', 'Hampers for less'], url: '/pagesMall/pages/product/detail?id=407' }
const TILES: Offer = {
  words: ['把花磚帶回家', 'Take the tiles home'],
  url: '/pagesMall/pages/product/list?keyword=花磚',
}
const COUPONS: Offer = { words: ['下一程減 10 元', 'MOP 10 off your next ride'], url: '/pages/personal/coupon/center' }
const FRIENDS: Offer = {
  words: ['邀請好友 齊領券', 'Invite friends, get coupons'],
  url: '/pages/personal/inviteFriends',
}
const COUPONS_BRIEF: Offer = { ...COUPONS, words: ['領優惠券', 'Coupons'] }
const FRIENDS_BRIEF: Offer = { ...FRIENDS, words: ['邀請好友', 'Invite'] }

/**
 * The drawing is a folder and a file name without the extension. The file must exist, and its
 * viewBox must have one of the sizes that have a layout, or `poster` throws.
 */
type Line = [adPage: string, type: Kind, bannerPosition: string, drawing: string, offer: Offer]

/**
 * The order counts, because the ids come from it: the last row is advert 37. Add new rows at the
 * end, since a row in between would shift the ids, picture paths and tap counts of all rows after
 * it. Rows may share page, type and position, as the two for banner 3 of `travel` do, and the list
 * then holds both.
 */
const places: Line[] = [
  ['ad_open_type', '1', '0', 'launch/bridge', COACH],
  ['ad_open_type', '1', '0', 'launch/tea', DEALS],
  ['travel', '2', '0', 'popup/coach', COACH],
  ['travel', '2', '0', 'popup/gift', COUPONS],
  ['travel', '3', '0', 'float/coupon', COUPONS_BRIEF],
  ['travel', '4', '1', 'banner/top', { words: COACH.words }],
  ['travel', '4', '2', 'banner/strip', COUPONS],
  ['travel', '4', '3', 'banner/bridge', COACH],
  ['travel', '4', '3', 'banner/tea', DEALS],
  ['travel', '4', '4', 'banner/tall-lighthouse', OUTINGS],
  ['travel', '4', '5', 'banner/half-gift', MALL],
  ['travel', '4', '6', 'banner/half-bowl', DEALS],
  ['call', '2', '0', 'popup/taxi', TAXI],
  ['call', '3', '0', 'float/friends', FRIENDS_BRIEF],
  ['life', '2', '0', 'popup/bowl', DEALS],
  ['life', '3', '0', 'float/gift', COUPONS_BRIEF],
  ['life', '4', '1', 'banner/tea', DEALS],
  ['mine', '4', '1', 'banner/ferry', FRIENDS],
  ['mine', '4', '1', 'banner/shop', FOOD_GIFTS],
  ['pay_success', '4', '1', 'banner/paid', COUPONS],
  ['order_list', '4', '1', 'banner/low-bridge', COACH],
  ['express', '2', '0', 'popup/gift', COUPONS],
  ['express', '3', '0', 'float/gift', COUPONS_BRIEF],
  ['express', '4', '1', 'banner/airport', AIRPORT],
  ['health', '3', '0', 'float/coupon', COUPONS_BRIEF],
  ['health', '4', '1', 'banner/shop', TILES],
  ['call_confirm', '3', '0', 'float/coupon', COUPONS_BRIEF],
  ['call_confirm', '4', '2', 'banner/taxi', TAXI],
  ['call_doing', '3', '0', 'float/friends', FRIENDS_BRIEF],
  ['call_doing', '4', '2', 'banner/top', COACH],
  ['call_doing', '4', '3', 'banner/tea', DEALS],
  ['call_receive', '4', '1', 'banner/taxi', TAXI],
  ['call_receive', '4', '2', 'banner/strip', COUPONS],
  ['call_onway', '3', '0', 'float/gift', COUPONS_BRIEF],
  ['call_onway', '4', '1', 'banner/top', COACH],
  ['call_onway', '4', '2', 'banner/strip', COUPONS],
  ['health', '2', '0', 'popup/gift', HAMPER],
]

/**
 * The drawing is skipped here, as it matters only when the poster is drawn.
 */
const adverts: Advert[] = places.map(([adPage, type, bannerPosition, , { url = '' }], index) => ({
  id: index + 1,
  adPage,
  type,
  bannerPosition,
  pic: `/sandbox/posters/${index + 1}.svg`,
  url,
}))
// These ids must stay above those of the placements. The pictures are static files, so no poster
// belongs to them. With an empty `adPage`, they match only a call that names no page.
adverts.push(
  { id: 101, adPage: '', type: '5', bannerPosition: '0', pic: '/static/images/map/blueCar.png', url: '', carType: 1 },
  { id: 102, adPage: '', type: '5', bannerPosition: '0', pic: '/static/images/map/redCar.png', url: '', carType: 2 },
)

/** The number of taps on each advert, by its id. */
const clicks = slice<Record<string, number>>('adverts', () => ({}))

/**
 * The first option is the default, so adverts over a map are left out until someone changes the
 * switch.
 */
const everywhere = defineSwitch('adverts.places', 'Adverts stand', {
  'beside the maps': false,
  'over the maps too': true,
})

/** The positions of banners that lie over a page's map, like its floating advert. */
const OVER_MAP: Record<string, string[]> = {
  travel: ['1', '2'],
  call: [],
  call_confirm: ['2'],
  call_doing: ['2'],
  call_receive: ['1'],
  call_onway: ['1'],
}

/**
 * The `in` test comes first and makes the lookup after it sound. That is why `call` stands in the
 * table with an empty list: its floating advert covers the map, though none of its banners does.
 * Popups have position 0, which no list contains, so they don't count as covering.
 */
const coversMap = ({ adPage, type, bannerPosition }: Advert) =>
  adPage in OVER_MAP && (type === '3' || OVER_MAP[adPage]!.includes(bannerPosition))

/**
 * Decides whether an advert belongs in the answer. The first three checks withhold it whatever the
 * query says, and the last one compares it with the query.
 */
function asked(context: Context, advert: Advert): boolean {
  if (coversMap(advert) && !everywhere.value()) return false
  // A guest sees the whole map first.
  if (advert.adPage === 'travel' && ['1', '2'].includes(advert.bannerPosition) && !passengerOf(context)) return false
  // A popup advert ends the home tab's popups, and a signed-in passenger may get coupons after it. So these passengers
  // see no advert.
  if (advert.adPage === 'travel' && advert.type === '2' && passengerOf(context)) return false
  // A parameter that is absent or empty matches every advert. With `adPage=travel` and `type=4`
  // alone, seven banners match, but the default switch has already taken out those at positions 1
  // and 2, so five are left.
  return (['adPage', 'type', 'bannerPosition'] as const).every((field) =>
    [undefined, '', advert[field]].includes(context.req.query(field)),
  )
}

const calls: Calls = (api) => {
  // Each advert is copied before its count is added, so the shared table stays free of counts. An
  // advert without taps gets 0.
  api.get('/prod-api/app/advert/list', (context) =>
    ok(
      context,
      adverts
        .filter((advert) => asked(context, advert))
        .map((advert) => ({ ...advert, clickNum: clicks()[advert.id] ?? 0 })),
    ),
  )

  api.get('/sandbox/posters/:file', (context) => {
    // `parseInt` stops at the dot, so `3.svg` gives 3 and the row at index 2. A name without a
    // leading number gives NaN, which finds no row and ends in a 404, as does a number past the
    // table.
    const place = places[Number.parseInt(context.req.param('file')) - 1]
    if (!place) return context.notFound()
    const [, , , drawing, { words }] = place
    return context.body(poster(drawing, words), 200, { 'content-type': 'image/svg+xml' })
  })

  api.post('/prod-api/app/advert/clickNum/inc', async (context) => {
    const { ids = [] } = await bodyOf<{ ids: number[] }>(context)
    // An id that occurs twice in one call counts twice.
    for (const id of ids) clicks()[id] = (clicks()[id] ?? 0) + 1
    return ok(context)
  })
}

export default { title: 'Adverts', calls, switches: [everywhere] } satisfies Business
