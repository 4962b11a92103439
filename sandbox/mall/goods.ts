import type { LogisticsConfig } from '../../src/common/api/mall'

/** The goods that are examples for a way of selling. The last numbers are prices. */
export const GOODS = {
  /** Merchant 61, one group of options, mailed or picked up; 68 and 118. */
  biscuits: 401,
  /** Merchant 61, no options, mailed or picked up; 30. */
  eggRolls: 402,
  /** Merchant 61, no options, picked up only; 10. */
  tart: 403,
  /** Merchant 66, one group of options, mailed only; 80. */
  mug: 404,
  /** Merchant 66, two groups of options: 3 of red S are left, blue M is sold out, blue S is off sale; 12. */
  socks: 405,
  /** Two groups of options in all combinations. */
  shirt: 406,
  /** Has a coupon price in the lists. */
  hamper: 407,
  /** One of its options is too long for a line. */
  coffee: 408,
  soldOut: 409,
  noPicture: 410,
  withVideo: 417,
  withdrawn: 440,
  /** On the shelf, but none of its SKUs is on sale. */
  nothingOnSale: 441,
  /** For points only, mailed or picked up. Its five SKUs are in the five states, in their order. */
  forPoints: 451,
  /** The same, for points and cash. */
  forPointsAndCash: 452,
  withdrawnForPoints: 453,
} as const

export const TEA_HOUSE = 61
export const STORE_BY_POST = 66

export type Shelf =
  | 'pastry'
  | 'snacks'
  | 'pantry'
  | 'coffee'
  | 'tea'
  | 'wine'
  | 'tableware'
  | 'home'
  | 'care'
  | 'clothes'
  | 'travel'
  | 'gadgets'
  | 'stationery'
  | 'toys'

export type Redemption = {
  points: number
  cash?: number
  /** The membership level that is needed. */
  level?: number
  /** The period of the limit: 0 for ever, 1 day, 2 week, 3 month, 4 year */
  cycle?: 0 | 1 | 2 | 3 | 4
  perCycle?: number
  inAll?: number
  /** The number that every passenger has already redeemed in this period. */
  redeemed?: number
  /** The price for gold members. */
  forGold?: { points: number; cash?: number }
}

export type Sku = {
  /** The product's id and one more digit, from 1. */
  id: number
  saleId: number
  specsIds: string
  specsName: string
  price: number
  marketPrice: number
  /** The stock on the first day. Ask `stockOf` for the present one. */
  firstStock: number
  isOffSale: boolean
  /** The name of its drawing, for `picture()`. */
  picture?: string
  redemption?: Redemption
}

export type Product = {
  id: number
  name: string
  businessId: number
  shelf: Shelf
  /** The names of its drawings, for `picture()`. */
  pictures: string[]
  hasVideo: boolean
  /** 1 mail, 2 self-pickup, 3 both */
  deliveryType: 1 | 2 | 3
  logistics?: LogisticsConfig
  sold: number
  /** The sentence on its poster. */
  slogan: string
  properties: Record<string, string>
  specsIds: string
  skus: Sku[]
  /** For points goods: 1 points, 2 points and cash */
  exchangeType?: 1 | 2
}

/** Delivery is free in Macau and costs postage to Guangdong and Hong Kong. Other regions get none. */
const REGIONS = { freeAdminCodes: ['820000'], payAdminCodes: ['440000', '810000'], forbidAdminCodes: ['650000'] }
export const FORBIDDEN_REGIONS = '澳門、香港及廣東以外'
const POSTAGE: Record<number, LogisticsConfig> = {
  [TEA_HOUSE]: { payType: 1, startGoodsNumber: 1, startAmount: 10, addGoodsNumber: 2, addAmount: 5, ...REGIONS },
  [STORE_BY_POST]: { payType: 1, startGoodsNumber: 1, startAmount: 10, addGoodsNumber: 1, addAmount: 5, ...REGIONS },
}

type Variant = Partial<Pick<Sku, 'price' | 'isOffSale' | 'picture' | 'redemption'>> & { stock?: number }
type More = Partial<Pick<Product, 'hasVideo' | 'deliveryType' | 'properties' | 'exchangeType'>> & {
  tree?: string
  /** The SKUs by their `specsIds`. */
  skus?: [specsIds: string, variant?: Variant][]
}
type Line = [
  id: number,
  name: string,
  shelf: Shelf,
  picture: string,
  price: number,
  sold: number,
  slogan: string,
  More?,
]

const fiveStates = (cash?: number): More['skus'] => [
  ['1', { redemption: { points: 500, cash, cycle: 3, perCycle: 2, inAll: 5, forGold: { points: 400, cash } } }],
  ['2', { stock: 0, redemption: { points: 500, cash } }],
  ['3', { redemption: { points: 800, cash: cash && 12, level: 3 } }],
  ['4', { redemption: { points: 300, cash, cycle: 1, perCycle: 1, redeemed: 1 } }],
  ['5', { redemption: { points: 1660, cash } }],
]

// prettier-ignore
const ofTeaHouse: Line[] = [
  [401, '杏仁餅禮盒', 'pastry', 'almond-cakes', 68, 12_680, '炭火慢烘，粒粒杏仁', {
    tree: '1:份量;11:12 塊;12:24 塊', skus: [['11'], ['12', { price: 118, picture: 'mall/hamper' }]],
    properties: { 產地: '澳門', 保質期: '90 天', 成分: '綠豆粉、杏仁、砂糖、植物油', 貯存方法: '置於陰涼乾爽處' },
  }],
  [402, '手工鮮蛋卷', 'pastry', 'egg-rolls', 30, 3420, '每日新鮮捲製，入口鬆化'],
  [403, '即焗葡撻', 'pastry', 'tart', 10, 8650, '到店即取，趁熱最好', { deliveryType: 2 }],
  [407, '澳門手信八味禮籃 節日限定裝（附手寫心意卡及環保提袋）', 'pastry', 'hamper', 328, 250, '八款人氣手信，一籃帶走'],
  [408, '掛耳咖啡十包', 'coffee', 'drip-coffee', 76, 986, '路環小批烘焙，三分鐘一杯', {
    tree: '1:風味;1:中度烘焙;2:深度烘焙;3:季節限定：埃塞俄比亞日曬耶加雪菲拼配雲南小粒咖啡，帶茉莉花香及柑橘果酸',
    skus: [['1'], ['2', { stock: 0 }], ['3', { price: 98.5, stock: 5 }]],
  }],
  [409, '蛋黃鳳梨酥六件裝', 'pastry', 'pineapple-cakes', 58, 2210, '鹹甜交織，售完即止', { skus: [['', { stock: 0 }]] }],
  [410, '陳皮花生糖', 'snacks', '', 25.5, 46, '十年陳皮，香脆不黏牙'],
  [411, '蜜汁豬肉乾', 'snacks', 'jerky', 88, 5630, '厚切炭燒，蜜味香濃', { tree: '1:口味;1:蜜汁;2:黑椒;3:麻辣', skus: [['1'], ['2'], ['3', { price: 92 }]] }],
  [412, '薑汁軟糖', 'snacks', 'sweets', 22, 730, '老薑鮮榨，暖胃微辣'],
  [413, '葡式橄欖油沙甸魚', 'pantry', 'sardines', 36, 1840, '配麵包、配白酒都好'],
  [414, '路環蝦醬', 'pantry', 'shrimp-paste', 42, 615, '海邊生曬，炒菜一匙就夠'],
  [415, '初榨橄欖油 500 毫升', 'pantry', 'olive-oil', 98, 328, '冷壓初榨，果香清新'],
  [416, '陳年普洱茶餅', 'tea', 'tea-cake', 468, 92, '乾倉十年，湯色紅亮'],
  [417, '茉莉花茶罐裝', 'tea', 'tea-tin', 56, 1075, '七窨茉莉，冷泡熱沖皆宜', { hasVideo: true }],
  [418, '砵酒 750 毫升', 'wine', 'port', 188, 407, '橡木桶陳釀，餐後一小杯', { deliveryType: 2 }],
  [440, '中秋蓮蓉月餅', 'pastry', 'pineapple-cakes', 238, 4100, '明年中秋再會'],
  [441, '賀年椰汁年糕', 'pastry', 'tart', 78, 880, '步步高陞', { skus: [['', { isOffSale: true }]] }],
  [451, '濠江茶室紀念杯', 'tableware', 'mug', 68, 320, '會員專屬，積分換領', {
    exchangeType: 1, tree: '1:款式;1:大三巴;2:東望洋;3:金蓮花;4:媽閣;5:旅遊塔', skus: fiveStates(),
  }],
  [453, '週年紀念茶罐', 'tea', 'tea-tin', 56, 500, '已全數換罄', { exchangeType: 1, skus: [['', { redemption: { points: 200 } }]] }],
]

// prettier-ignore
const ofStoreByPost: Line[] = [
  [404, '葡式花磚馬克杯', 'tableware', 'mug', 80, 1529, '手繪藍白花磚紋', {
    tree: '1:顏色;1:海藍;2:檸黃', skus: [['1'], ['2', { picture: 'mall/mug-yellow' }]],
  }],
  [405, '碎石路波浪紋棉襪', 'clothes', 'socks', 12, 2760, '把議事亭前地穿在腳上', {
    tree: 'c:顏色;1:紅色;12:藍色|s:尺碼;5:S;6:M',
    skus: [['1-5', { stock: 3 }], ['12-6', { stock: 0, picture: 'mall/socks-blue' }], ['12-5', { isOffSale: true }]],
  }],
  [406, '東望洋燈塔純棉 T 恤', 'clothes', 'shirt', 128, 864, '精梳純棉，本地插畫', {
    tree: '1:顏色;1:白色;2:墨綠|2:尺碼;1:S;2:M;3:L',
    skus: [
      ['1-1'], ['1-2'], ['1-3', { stock: 0 }],
      ['2-1', { picture: 'mall/shirt-green', stock: 2 }], ['2-2', { picture: 'mall/shirt-green' }], ['2-3', { picture: 'mall/shirt-green', price: 138 }],
    ],
    properties: { 物料: '100% 棉', 洗滌: '冷水機洗，不可漂白', 設計: '澳門' },
  }],
  [420, '花磚杯墊四件套', 'tableware', 'tiles', 48, 1320, '吸水陶瓷，軟木底'],
  [421, '青花瓷茶壺', 'tableware', 'teapot', 358, 138, '一壺四杯，出水爽利'],
  [422, '彩繪公雞擺設', 'home', 'rooster', 65, 2090, '帶來好運的葡式手信'],
  [423, '蓮花香薰蠟燭', 'home', 'candle', 96, 540, '大豆蠟，可燃四十小時'],
  [424, '黃銅閱讀檯燈', 'home', 'lamp', 428, 67, '三段暖光，夜讀不刺眼'],
  [425, '橄欖手工皂', 'care', 'soap', 38, 1710, '冷製熟成六星期'],
  [426, '清爽防曬乳 SPF50', 'care', 'sunscreen', 89.9, 960, '黑沙海灘曬一天也不怕'],
  [427, '抗風自動摺傘', 'travel', 'umbrella', 79, 10_450, '十骨抗風，雨季必備'],
  [428, '二十吋登機行李箱', 'travel', 'suitcase', 599, 215, '靜音萬向輪，碎石路也好推'],
  [429, '波浪紋帆布袋', 'travel', 'tote', 45, 3180, '厚帆布，裝得下一天的手信'],
  [430, '輕巧流動電源 10000mAh', 'gadgets', 'power-bank', 149, 1260, '可帶上飛機，快充兩部手機'],
  [431, '無線降噪耳機', 'gadgets', 'headphones', 399, 342, '過橋路上，只聽想聽的'],
  [432, '世遺建築明信片十二張', 'stationery', 'postcards', 28, 99, '寄一張澳門給遠方'],
  [433, '合金的士模型 1:43', 'toys', 'toy-taxi', 108, 780, '車門可開，回力行走'],
  [452, '會員限定摺傘', 'travel', 'umbrella', 79, 146, '積分加少許現金即可換領', {
    exchangeType: 2, tree: '1:花紋;1:波浪;2:花磚;3:金蓮;4:燈塔;5:煙花', skus: fiveStates(12.5),
  }],
]

/** The names of a variant's options: "1-5" of "c:Colour;1:Red|s:Size;5:S" is "Red;S". */
function namesOf(specsIds: string, tree = '') {
  const groups = tree.split('|').map((group) => group.split(';').slice(1))
  const nameOf = (value: string, at: number) => groups[at]?.find((one) => one.startsWith(`${value}:`))?.split(':')[1]
  return specsIds.split('-').map(nameOf).join(';') || '標準裝'
}

function productOf(businessId: number, [id, name, shelf, drawing, price, sold, slogan, more = {}]: Line): Product {
  const { deliveryType = businessId === TEA_HOUSE ? 3 : 1, tree = '', hasVideo = false, exchangeType } = more
  const picture = drawing ? `mall/${drawing}` : undefined
  const skus = (more.skus ?? [['']]).map(([specsIds, { stock = 50, ...variant } = {}], index) => ({
    id: id * 10 + index + 1,
    saleId: id,
    specsIds,
    specsName: namesOf(specsIds, tree),
    price,
    marketPrice: Math.ceil((variant.price ?? price) * 1.25),
    firstStock: stock,
    isOffSale: false,
    picture,
    ...variant,
  }))
  return {
    id,
    name,
    businessId,
    shelf,
    pictures: [...new Set(skus.flatMap((sku) => sku.picture ?? []))],
    hasVideo,
    deliveryType,
    logistics: deliveryType === 2 ? undefined : POSTAGE[businessId],
    sold,
    slogan,
    properties: more.properties ?? { 發貨地: '澳門', 包裝: '獨立包裝，可作禮物' },
    specsIds: tree,
    skus,
    exchangeType,
  }
}

/** All products that the mall has ever sold, in the order of its lists. */
export const products: readonly Product[] = [
  ...ofTeaHouse.map((line) => productOf(TEA_HOUSE, line)),
  ...ofStoreByPost.map((line) => productOf(STORE_BY_POST, line)),
].sort((one, other) => one.id - other.id)
