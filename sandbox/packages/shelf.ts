/** A package of coupons. */
export type Pack = {
  /**
   * Orders and purchases store this id and look up the name and duration by it, so a pack that was
   * sold must keep its id and stay on the shelf. `firstPurchase` counts on 5 being the newcomers'
   * package.
   */
  id: number
  packageName: string
  /** 1 on sale, 2 sold out, 3 announced: it can be ordered ahead */
  packageStatus: 1 | 2 | 3
  /**
   * In patacas with decimals, not in cents; it becomes the amount of the order as it stands.
   */
  salePrice: number
  /**
   * Sent to the app along with the other facts; what is charged comes from `salePrice`.
   */
  originalPrice: number
  /**
   * Days counted from the moment of payment. `endOf` reads it anew each time, so a change also
   * moves the end shown for earlier purchases.
   */
  effectiveDay: number
  /** The number that one passenger may buy; -1 for any number. */
  limitNumber: number
  /**
   * Each pair leads to one grant: [[124, 1], [123, 2]] makes two, the second with a `couponNumber`
   * of 2.
   */
  coupons: [couponId: number, count: number][]
  /** The package is bought on a web page, not in the app's cashier. */
  isOnWeb?: true
}

// prettier-ignore
export const packs: readonly Pack[] = [
  { id: 1, packageName: '暢行月票禮包', packageStatus: 1, salePrice: 39.9, originalPrice: 60, effectiveDay: 30, limitNumber: 2, coupons: [[121, 6]] },
  { id: 2, packageName: '週末吃喝出行包', packageStatus: 1, salePrice: 79.9, originalPrice: 100, effectiveDay: 14, limitNumber: -1, coupons: [[124, 1], [123, 2], [126, 2]] },
  { id: 3, packageName: '夜歸八五折包', packageStatus: 1, salePrice: 29, originalPrice: 75, effectiveDay: 30, limitNumber: 5, coupons: [[122, 3]] },
  { id: 4, packageName: '大賽車週限定包', packageStatus: 2, salePrice: 49, originalPrice: 100, effectiveDay: 7, limitNumber: 1, coupons: [[128, 2], [121, 2], [125, 2]] },
  { id: 5, packageName: '新客一元體驗包', packageStatus: 1, salePrice: 1, originalPrice: 20, effectiveDay: 7, limitNumber: 1, coupons: [[121, 2]] },
  { id: 6, packageName: '新春預售禮包', packageStatus: 3, salePrice: 68, originalPrice: 120, effectiveDay: 45, limitNumber: 3, coupons: [[121, 4], [123, 2], [126, 2]] },
  { id: 7, packageName: '銀行聯名禮包', packageStatus: 1, salePrice: 45, originalPrice: 80, effectiveDay: 60, limitNumber: 3, coupons: [[124, 4]], isOnWeb: true },
  { id: 8, packageName: '港澳通勤包', packageStatus: 1, salePrice: 88, originalPrice: 160, effectiveDay: 30, limitNumber: -1, coupons: [[125, 4], [121, 4]] },
  { id: 9, packageName: '飛行常客包', packageStatus: 1, salePrice: 99, originalPrice: 150, effectiveDay: 90, limitNumber: 2, coupons: [[127, 3]] },
  { id: 10, packageName: '手信購物包', packageStatus: 1, salePrice: 35.5, originalPrice: 60, effectiveDay: 21, limitNumber: -1, coupons: [[126, 4]] },
  { id: 11, packageName: '美食節尋味包', packageStatus: 2, salePrice: 58, originalPrice: 100, effectiveDay: 14, limitNumber: 2, coupons: [[123, 4]] },
  { id: 12, packageName: '全家出遊大禮包', packageStatus: 1, salePrice: 128, originalPrice: 220, effectiveDay: 60, limitNumber: 1, coupons: [[127, 2], [125, 2], [121, 6]] },
]

/**
 * Takes a number or the text from a path, so 7 and '7' find the same pack. A missing id becomes
 * NaN, which equals nothing, and gives undefined.
 */
export const packOf = (id: unknown) => packs.find((pack) => pack.id === Number(id))
