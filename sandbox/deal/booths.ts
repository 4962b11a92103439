/*
 * Serves the promotional booths: their list, their details and their posters. Themes are combined
 * with slots into one flat table when the module loads, and the calls filter or search that table.
 * The picture paths in the answers lead back to the poster route below, which draws the SVG on
 * request from the booth's id.
 */
import type { LifeBoothDetail } from '../../src/common/api/deals'
import type { LifeBooth } from '../../src/common/api/purchase'
import type { Words } from '../adverts/poster'
import type { Calls } from '../business'
import { picture } from '../picture'
import { ok, refuse, refuseLacking } from '../reply'
import { boothPoster } from './boothPoster'

/**
 * Where a tap on the booth leads. The three omitted fields depend on the slot, so `shown` adds
 * them and one theme can stand in several slots.
 */
type Target = Omit<LifeBooth, 'id' | 'boothType' | 'boothLogoFileIdUrl'>
/**
 * Without a `drawing` the picture lists are empty and the poster route answers "not found".
 */
type Theme = { words: Words; drawing?: string; target: Target; dealIds?: number[]; shareText?: string }

const OWN_DEALS = { redirectType: 2 }

const THEMES = {
  sweets: {
    words: ['甜品嘉年華', 'Sweet treats'],
    drawing: 'cake',
    target: OWN_DEALS,
    dealIds: [100, 101, 104, 108, 110, 111, 112, 115, 117, 120, 121, 124],
    shareText: '甜品嘉年華：葡撻、蛋糕、咖啡一律特價',
  },
  stays: { words: ['週末宅度假', 'Weekend stays'], drawing: 'hotel', target: OWN_DEALS, dealIds: [102, 103, 116, 119] },
  guide: {
    words: ['街坊食譜', 'Where locals eat'],
    drawing: 'noodles',
    target: { redirectType: 1, redirectUrl: '/prod-api/app/life/guide' },
  },
  // The stand-in phone has this app.
  wallet: {
    words: ['支付有優惠', 'Pay and save'],
    drawing: 'gift',
    target: { redirectType: 3, redirectUrl: 'weixin://', packName: 'com.tencent.mm', appName: '微信' },
  },
  // The stand-in phone lacks this app.
  cinema: {
    words: ['戲院會員', 'Cinema club'],
    drawing: 'cinema',
    target: {
      redirectType: 3,
      redirectUrl: 'cinemaclub://',
      packName: 'mo.example.cinemaclub',
      downLink: 'https://cinemaclub.example/download',
      appName: '戲院會員',
    },
  },
  // The operator has forgotten the picture.
  seafood: { words: ['海鮮季', 'Seafood season'], target: OWN_DEALS, dealIds: [106, 114] },
} satisfies Record<string, Theme>

const { sweets, stays, guide, wallet, cinema, seafood } = THEMES

/** The booths by their `boothType`: the layouts 1 to 3, and the four tiles of layout 4. */
const SLOTS: Record<number, { size: [number, number]; themes: Theme[] }> = {
  1: { size: [710, 240], themes: [sweets, stays, guide, seafood, wallet, cinema] },
  2: { size: [400, 200], themes: [sweets, seafood, guide] },
  3: { size: [240, 160], themes: [sweets, guide, seafood, cinema, wallet, stays] },
  4: { size: [350, 160], themes: [sweets, stays] },
  5: { size: [350, 160], themes: [guide] },
  6: { size: [350, 160], themes: [wallet, seafood] },
  7: { size: [350, 160], themes: [cinema] },
}
/**
 * Slots 4 to 7 are one layout: `getBoothList` folds them with `Math.min`, so asking for 4 yields
 * booths 41, 42, 51, 61, 62 and 71, while asking for 5 yields an empty list.
 */
const GRID = 4

/** The ids follow from the slots: booth 31 is the first of slot 3. */
const booths = Object.entries(SLOTS).flatMap(([slot, { size, themes }]) =>
  themes.map((theme, index) => ({ ...theme, id: Number(slot) * 10 + index + 1, boothType: Number(slot), size })),
)
type Booth = (typeof booths)[number]

/**
 * Takes a number or the text of a path; text that is no number becomes NaN and finds nothing. Ids
 * stay unique only up to ten themes a slot: an eleventh in slot 1 would be 21, the first of slot
 * 2. The booth found still carries `dealIds`, which the calls here don't send.
 */
export const boothOf = (id: unknown) => booths.find((booth) => booth.id === Number(id))

const posters = ({ id, drawing }: Booth, use: 'logo' | 'top') => (drawing ? [`/sandbox/booths/${id}/${use}.svg`] : [])

const shown = (booth: Booth): LifeBooth => ({
  id: booth.id,
  boothType: booth.boothType,
  boothLogoFileIdUrl: posters(booth, 'logo'),
  ...booth.target,
})

/**
 * The share picture is the plain drawing without words, unlike the logo and the top picture, which
 * are posters.
 */
const inDetail = (booth: Booth): LifeBoothDetail => ({
  ...shown(booth),
  boothName: booth.words[0],
  boothShareContent: booth.shareText ?? '',
  boothShareFileIdUrl: booth.drawing ? [picture(`deal/${booth.drawing}`)] : [],
  boothTopFileIdUrl: posters(booth, 'top'),
})

export const boothCalls: Calls = (api) => {
  api.get('/prod-api/app/life/bizLifeBooth/getBoothList', (context) => {
    const layout = Number(context.req.query('boothType'))
    // Zero and text that is no number are refused in the same way as a missing value.
    if (!layout) return refuseLacking(context, 'boothType')
    return ok(context, booths.filter(({ boothType }) => Math.min(boothType, GRID) === layout).map(shown))
  })

  api.get('/prod-api/app/life/bizLifeBooth/getBoothDetail/:id', (context) => {
    const booth = boothOf(context.req.param('id'))
    return booth ? ok(context, inDetail(booth)) : refuse(context, '展位不存在')
  })

  api.get('/sandbox/booths/:id/:file', (context) => {
    const booth = boothOf(context.req.param('id'))
    if (!booth?.drawing) return context.notFound()
    // The top poster has one size for all booths; any other file name gives the slot's own size,
    // so `logo.svg` of booth 31 is 240 by 160.
    const [width, height] = context.req.param('file') === 'top.svg' ? [710, 240] : booth.size
    const svg = boothPoster(booth.drawing, booth.words, width, height)
    return context.body(svg, 200, { 'content-type': 'image/svg+xml' })
  })
}
