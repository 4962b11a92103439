import type { GoodsType } from '../../src/common/api/deals'

type Category = { id: number; names: [hant: string, hans: string, en: string]; dealIds?: number[]; below?: Category[] }

const ROOT: Category = {
  id: 1,
  names: ['生活服務', '生活服务', 'Life'],
  below: [
    {
      id: 4,
      names: ['美食', '美食', 'Food'],
      below: [
        { id: 41, names: ['正餐', '正餐', 'Dining'], dealIds: [102, 106, 107, 113] },
        { id: 42, names: ['小食', '小食', 'Snacks'], dealIds: [100, 101, 105, 114, 117, 122] },
      ],
    },
    { id: 5, names: ['甜品飲品', '甜品饮品', 'Sweets & drinks'], dealIds: [101, 104, 110, 111, 115, 120, 124] },
    { id: 6, names: ['酒店', '酒店', 'Hotels'], dealIds: [102, 116, 119] },
    { id: 7, names: ['休閒娛樂', '休闲娱乐', 'Leisure'], dealIds: [103, 109, 116, 118, 123] },
    { id: 8, names: ['手信', '手信', 'Gifts'], dealIds: [108, 112, 121] },
    // Nobody offers anything here yet.
    { id: 9, names: ['演出', '演出', 'Shows'] },
  ],
}

function shown({ id, names: [typeNameZhHant, typeNameZhHans, typeNameEn], below = [] }: Category): GoodsType {
  return { id, typeNameZhHant, typeNameZhHans, typeNameEn, children: below.map(shown) }
}

export const categoryTree = [shown(ROOT)]

const idsIn = ({ dealIds = [], below = [] }: Category): number[] => [...dealIds, ...below.flatMap(idsIn)]

/** `typeId` is the way from the root, as in "1-4-41". */
export function dealIdsOfType(typeId: string): number[] {
  let level: Category | undefined = { ...ROOT, below: [ROOT] }
  for (const id of typeId.split('-')) level = level?.below?.find((category) => category.id === Number(id))
  return level ? idsIn(level) : []
}
