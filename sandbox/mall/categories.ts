/*
 * Defines the mall's tree of categories and ties it to the shelves on which products stand. The
 * tree hangs under a common root, and the helpers from the search turn it into what the app shows
 * and into the shelves below a chosen category. Products name a shelf, not a category id, so the
 * tree can be rearranged without touching them.
 */
import { type Category, heldUnder, shownCategory } from '../search/categories'
import type { Shelf } from './goods'

/**
 * Names come in traditional Chinese, simplified Chinese and English, in that order. `holds` lists
 * the shelves of a category; one may hold several, as 17 does.
 */
const MALL: Category<Shelf> = {
  id: 3,
  names: ['商城', '商城', 'Mall'],
  below: [
    {
      id: 12,
      names: ['手信美食', '手信美食', 'Food gifts'],
      below: [
        { id: 34, names: ['糕餅', '糕饼', 'Pastry'], holds: ['pastry'] },
        { id: 35, names: ['零食', '零食', 'Snacks'], holds: ['snacks'] },
        { id: 36, names: ['醬料罐頭', '酱料罐头', 'Pantry'], holds: ['pantry'] },
      ],
    },
    {
      id: 13,
      names: ['茶酒咖啡', '茶酒咖啡', 'Drinks'],
      below: [
        { id: 37, names: ['茶葉', '茶叶', 'Tea'], holds: ['tea'] },
        { id: 38, names: ['咖啡', '咖啡', 'Coffee'], holds: ['coffee'] },
        { id: 39, names: ['葡萄酒', '葡萄酒', 'Wine'], holds: ['wine'] },
      ],
    },
    {
      id: 14,
      names: ['家居', '家居', 'Home'],
      below: [
        { id: 50, names: ['餐具', '餐具', 'Tableware'], holds: ['tableware'] },
        { id: 51, names: ['擺設燈飾', '摆设灯饰', 'Decoration'], holds: ['home'] },
        { id: 52, names: ['個人護理', '个人护理', 'Body care'], holds: ['care'] },
      ],
    },
    {
      id: 15,
      names: ['服飾出行', '服饰出行', 'Wear & travel'],
      below: [
        { id: 53, names: ['衣襪', '衣袜', 'Clothes'], holds: ['clothes'] },
        { id: 54, names: ['箱包雨具', '箱包雨具', 'Bags & umbrellas'], holds: ['travel'] },
      ],
    },
    { id: 16, names: ['數碼', '数码', 'Gadgets'], holds: ['gadgets'] },
    { id: 17, names: ['文創玩具', '文创玩具', 'Cards & toys'], holds: ['stationery', 'toys'] },
    // A category without goods.
    { id: 18, names: ['鮮花', '鲜花', 'Flowers'] },
  ],
}

/** The tree of categories, which the mall shares with the deals. */
const ROOT: Category<Shelf> = { id: 1, names: ['生活服務', '生活服务', 'Life'], below: [MALL] }

export const mallCategories = shownCategory(MALL, [ROOT.id])
/**
 * The search starts at the root, not at the mall, so that id 1 is within reach too.
 */
export const shelvesOfType = (typeId: string) => heldUnder(ROOT, typeId)
