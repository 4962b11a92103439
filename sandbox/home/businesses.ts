/*
 * Builds the table of services from which the home tab and the order tabs are filled. `businesses`
 * makes new rows on each call, because the links to web pages depend on the host it is given,
 * while paths that begin with a slash are pages of the app. The rows carry no id: home/index.ts
 * numbers them by their place, so inserting or moving a row changes the ids of those after it.
 */
import type { AppBusinessConfig } from '../../src/common/api/order'

const picture = (name: string) => `/static/sandbox/service/${name}.png`
/**
 * The type is the code of the business, as in `/pages/order/index?type=SHOP`.
 */
const orders = (type: string) => `/pages/order/index?type=${type}`

type Business = Omit<AppBusinessConfig, 'id'> & {
  /** Shown only to signed-in passengers. */
  isForMembers?: boolean
}

/**
 * All three are plain strings, so the compiler won't notice if the two Chinese names are swapped.
 */
type Names = [hant: string, hans: string, en: string]
/**
 * Fills in the shared defaults, using the names both for the entry and for its order history.
 * `rest` is spread last, so it can replace any default: SHOP brings its own `historyLink`, while
 * HOTEL keeps the empty one.
 */
function business(
  businessCode: string,
  names: Names,
  icon: string,
  indexLink: string,
  rest: Partial<Business> = {},
): Business {
  const [hant, hans, en] = names
  return {
    businessCode,
    indexLink,
    indexNameZhHant: hant,
    indexNameZhHans: hans,
    indexNameEn: en,
    indexLogo: picture(icon),
    historyLink: '',
    historyNameZhHant: hant,
    historyNameZhHans: hans,
    historyNameEn: en,
    remindNum: 0,
    ...rest,
  }
}

/** The services of the operator and its partners, in the order of the home tab. `web` is their web host. */
// prettier-ignore
export const businesses = (web: string): Business[] => [
  business('KESTO', ['普通的士', '普通的士', 'Taxi'], 'taxi', `${web}/taxi`, { historyLink: `${web}/taxi/orders` }),
  business('HK_MO_EXPRESS', ['港澳快線', '港澳快线', 'HK coach'], 'express', '/pages/HkMacao/index', { historyLink: orders('HK_MO_EXPRESS') }),
  business('LIFE', ['吃喝玩樂', '吃喝玩乐', 'Life'], 'life', '/pages/life/business/purchase', { historyLink: orders('LIFE') }),
  business('HK_MO_JET', ['船票', '船票', 'Ferry'], 'ferry', `${web}/ferry?from=home`, { historyLink: `${web}/ferry/orders`, orderDetailUrl: `${web}/ferry/order` }),
  business('OVERSEAS_TAXI', ['跨境打車', '跨境打车', 'Border taxi'], 'border', `${web}/border`, { historyLink: `${web}/border/orders`, orderDetailUrl: `${web}/border/order` }),
  business('SHOP', ['商城', '商城', 'Shop'], 'shop', '/pagesMall/pages/product/index', { historyLink: orders('SHOP') }),
  business('TRAVEL_CHARTER', ['旅遊包車', '旅游包车', 'Charter'], 'charter', `${web}/charter`, { historyLink: `${web}/charter/orders`, orderDetailUrl: `${web}/charter/order` }),
  business('TRANSFER', ['接送機', '接送机', 'Airport'], 'flight', `${web}/transfer`, { historyLink: `${web}/transfer/orders` }),
  business('VIDIV_EROD', ['電召的士', '电召的士', 'Radio taxi'], 'taxi', '/pages/travel/macao', { historyLink: orders('VIDIV_EROD'), isForMembers: true }),
  business('ZORB', ['訂製好物', '订制好物', 'Custom'], 'custom', `${web}/custom`, { historyLink: orders('ZORB'), isForMembers: true }),
  business('LUNET', ['Lunet團購', 'Lunet团购', 'Lunet'], 'coupon', `${web}/lunet`, { isForMembers: true, superscriptIcon: picture('badge') }),
  business('WALLET', ['我的錢包', '我的钱包', 'Wallet'], 'wallet', '/pages/personal/index', { isForMembers: true }),
  business('HOTEL', ['酒店', '酒店', 'Hotels'], 'hotel', `${web}/hotel`, { isForMembers: true }),
]
