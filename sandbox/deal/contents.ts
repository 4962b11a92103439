/*
 * Makes up what a package contains and the merchant's notes on it. `goodsInfoOf` joins the pieces:
 * the groups of items, the description as HTML and a booking note that follows from the deal's
 * extent. Two deals have groups of their own, and the rest get theirs from their names and prices.
 */
import type { GoodsInfo } from '../../src/common/api/purchase'
import { picture } from '../picture'
import { DEAL, type Deal, type Package } from './catalogue'

/**
 * Both the pages' link to the film and the route that plays it, so the two can't drift apart.
 */
export const FILM = '/sandbox/deal/tea.webm'

type Group = GoodsInfo['goodsParams'][number]
/**
 * A line without a price gets an empty text instead of a number, as the tea in the drinks group
 * does.
 */
const group = (titleName: string, ...lines: [content: string, countNumber: number, price?: number][]): Group => ({
  titleName,
  params: lines.map(([content, countNumber, price = '']) => ({ content, countNumber, price })),
})

function groupsOf({ id, name }: Deal, pack: Package): Group[] {
  if (id === DEAL.dailyLimit)
    return [
      group('甜點及鹹點', ['即焗葡式蛋撻', 4, 48], ['馬介休球', 4, 58], ['木糠布甸', 2, 56]),
      group('飲品（二選一）', ['手沖咖啡', 2, 76], ['錫蘭紅茶', 2]),
    ]
  if (id === DEAL.dated) return [group('自助晚餐', [pack.name, 1, pack.marketPrice]), group('附送', ['三小時泊車', 1])]
  // The usual contents are a single piece, named after the deal and priced at the package's market
  // price.
  return [group(pack.name, [name, 1, pack.marketPrice])]
}

/** A description as merchants write it in an editor. A film is an embedded frame. */
function descriptionOf({ id, name, picture: drawing, stores }: Deal): string {
  const film = id === DEAL.dailyLimit ? `<p>每日新鮮沖泡：</p><iframe src="${FILM}" frameborder="0"></iframe>` : ''
  // Write plain HTML here: `goodsInfoOf` passes the whole text through `encodeURI`.
  return `<p><strong>${name}</strong></p><p>${stores[0]!.name}誠意推薦，街坊與旅客都愛。</p><p><img src="${picture(drawing)}"></p>${film}`
}

function bookingOf({ extent }: Deal): string {
  if (extent.isNeedBook === 1) return '購買時選擇門店及日期，毋須另行預約。'
  if (extent.isNeedBook === 2) return '購買後請在訂單內選擇門店、日期及時段。'
  // Reached only by deals that need no day at or after the purchase; such a deal may still take
  // reservations, as `DEAL.reservation` does.
  return extent.isPreBook ? '請在訂單內預約到店時間。' : '毋須預約，繁忙時段或需等位。'
}

/** The contents of a package, and the merchant's notes on it. */
export function goodsInfoOf(deal: Deal, pack: Package): GoodsInfo {
  const pictures = [deal.picture, 'deal/shopfront', deal.stores[0]!.picture]
  // Compared by id, because `deals()` builds new objects on each call. Later packages show the
  // gift picture in place of the shopfront and the store.
  const isFirst = pack.goodsId === deal.packages[0]!.goodsId
  return {
    goods: {
      goodsFileIdsUrl: [...new Set(isFirst ? pictures : [deal.picture, 'deal/gift'])].map(picture),
      videoFileIdsUrl: deal.id === DEAL.dailyLimit ? [FILM] : [],
      goodsDetail: encodeURI(descriptionOf(deal)),
      remark: deal.packages.length > 1 ? `此為「${pack.name}」的內容。` : '圖片僅供參考，以門店實際供應為準。',
      userTime: deal.extent.canUseTimes?.replaceAll(',', '、') ?? '門店營業時間內',
      userNumber: /雙人|兩/.test(deal.name) ? '兩位' : '',
      bookInfo: bookingOf(deal),
      purchaseNotes: '不可與門店其他優惠同時使用。\n不設找贖，不可兌換現金。',
      userRule: '到店後向店員出示訂單內的二維碼或確認碼。',
      prompt: '如需發票，請在消費時向門店索取。',
      stockType: pack.daily || pack.stock !== undefined ? 1 : 0,
    },
    goodsParams: groupsOf(deal, pack),
  }
}
