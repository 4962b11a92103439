/*
 * Keeps the deal categories as one tree of names and deal ids, and derives from it both the
 * categories to show and the deals under a given type.
 */
import { type Category, heldUnder, shownCategory } from '../search/categories'

/** The categories, each with the ids of its deals. */
const ROOT: Category<number> = {
  id: 1,
  names: ['生活服務', '生活服务', 'Life'],
  below: [
    {
      id: 4,
      names: ['美食', '美食', 'Food'],
      below: [
        { id: 41, names: ['正餐', '正餐', 'Dining'], holds: [102, 106, 107, 113] },
        { id: 42, names: ['小食', '小食', 'Snacks'], holds: [100, 101, 105, 114, 117, 122] },
      ],
    },
    { id: 5, names: ['甜品飲品', '甜品饮品', 'Sweets & drinks'], holds: [101, 104, 110, 111, 115, 120, 124] },
    { id: 6, names: ['酒店', '酒店', 'Hotels'], holds: [102, 116, 119] },
    { id: 7, names: ['休閒娛樂', '休闲娱乐', 'Leisure'], holds: [103, 109, 116, 118, 123] },
    { id: 8, names: ['手信', '手信', 'Gifts'], holds: [108, 112, 121] },
    // A category without deals.
    { id: 9, names: ['演出', '演出', 'Shows'] },
  ],
}

export const dealCategories = shownCategory(ROOT)
/**
 * A deal may hang on several branches: 101 is held by both 42 and 5, and 102 by both 41 and 6.
 */
export const dealIdsOfType = (typeId: string) => heldUnder(ROOT, typeId)
