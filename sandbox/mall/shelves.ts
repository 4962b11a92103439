/*
 * Gives a tester buttons that bring the mall into states that are awkward to reach by hand, and a
 * list of goods that each show a special case. The buttons change the cart or the shared
 * catalogue, and those about the cart return its page.
 */
import type { Button, List } from '../business'
import { addToCart, linesOf } from './cart'
import { GOODS, goodsOf, productOf, raisePrices, refillShelves, setStock, setWithdrawn } from './catalogue'

const PRODUCT = '/pagesMall/pages/product/detail'
const CART = '/pagesMall/pages/product/shopCart'

/**
 * Takes the first SKU, so the products put into the cart need at least one.
 */
const skuOf = (saleId: number) => productOf(saleId)!.skus[0]!

export const shelfButtons: Button[] = [
  {
    name: 'mall.fillCart',
    title: 'Put goods of two merchants into the cart',
    // The order matters to the next two buttons. In an empty cart the shirt becomes the oldest
    // line and the biscuits the newest.
    press(passenger) {
      addToCart(passenger, skuOf(GOODS.shirt).id, 1)
      addToCart(passenger, skuOf(GOODS.mug).id, 1)
      addToCart(passenger, skuOf(GOODS.eggRolls).id, 1)
      addToCart(passenger, skuOf(GOODS.biscuits).id, 2)
      return CART
    },
  },
  {
    name: 'mall.lowerStock',
    title: "Lower the stock of the cart's newest line below its quantity",
    // Relies on `linesOf` giving the newest line first. A quantity of 2 leaves a stock of 1, and a
    // quantity of 1 leaves none. With an empty cart no stock changes.
    press(passenger) {
      const [line] = linesOf(passenger)
      if (line) setStock(goodsOf(line.goodsId)!.sku, line.quantity - 1)
      return CART
    },
  },
  {
    name: 'mall.withdraw',
    title: "Take the goods of the cart's oldest line off the shelf",
    // Withdraws the whole product, not just the SKU in the line, so other lines with the same
    // product are affected too. For an empty cart `goodsOf` is asked for undefined and must give
    // nothing.
    press(passenger) {
      const goods = goodsOf(linesOf(passenger).at(-1)?.goodsId)
      if (goods) setWithdrawn(goods.product.id, true)
      return CART
    },
  },
  {
    name: 'mall.raisePrices',
    title: 'All goods cost MOP 5 more, until the shelves are filled',
    press: () => raisePrices(5),
  },
  {
    name: 'mall.restock',
    title: 'Fill the shelves as on the first day',
    press: () => refillShelves(),
  },
]

/**
 * The key type demands a text for each entry of `GOODS`, so a product added there doesn't compile
 * until it is described here.
 */
const TOLD: Record<keyof typeof GOODS, string> = {
  biscuits: 'one group of options, four properties',
  eggRolls: 'no options',
  tart: 'picked up only',
  mug: 'mailed only',
  socks: 'two groups, one SKU sold out and one off sale',
  shirt: 'two groups',
  hamper: 'coupons with thresholds',
  coffee: 'a long option',
  soldOut: 'sold out',
  noPicture: 'no picture',
  withVideo: 'a video',
  withdrawn: 'withdrawn',
  nothingOnSale: 'no SKU on sale',
  forPoints: 'for points; its options are in the five states',
  forPointsAndCash: 'for points and cash; its options are in the five states',
  withdrawnForPoints: 'for points, withdrawn',
}

export const goodsList: List = {
  name: 'mall.goods',
  title: 'Goods to try',
  // A function, so that names are read from the catalogue when the list is asked for.
  lines: () =>
    Object.entries(GOODS).map(([key, id]) => {
      // Goods with an `exchangeType` are sold for points, and their page needs `pType=point` in
      // its address.
      const { name, exchangeType } = productOf(id)!
      return {
        text: `${name} · ${TOLD[key as keyof typeof GOODS]}`,
        open: `${PRODUCT}?id=${id}${exchangeType ? '&pType=point' : ''}`,
      }
    }),
}
