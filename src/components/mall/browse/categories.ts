import type { GoodsType } from '@/common/api/deals'
import { getByteLength } from '@/common/text/number'
import { getLanguageText } from '@/common/text/text'

/** A tab or a pill, with the filter that asks for its goods. */
export type Category = { id: string; name: string; typeId: string; children: Category[] }

/** The node of the operator's tree that holds the mall's categories, and the path to it. */
export const MALL_ROOT = 3
const MALL_PATH = `1-${MALL_ROOT}`

/** The path from the top of the tree, as in "1-3-12". A node without a path filters nothing. */
function typeIdOf({ id, parentPath }: GoodsType): string {
  const path = (parentPath?.split(',') ?? []).filter((step, index) => step && !(index === 0 && step === '0'))
  return path.length > 0 ? [...path, id].join('-') : ''
}

const entryOf = (type: GoodsType): Category => ({
  id: String(type.id),
  name: getLanguageText(type, 'typeNameZhHant', 'typeNameZhHans', 'typeNameEn') || '',
  typeId: typeIdOf(type),
  children: [],
})

/** The first row of tabs. It begins with an entry for all goods, as does each row of pills. */
export function categoriesOf(types: readonly GoodsType[], allText: string): Category[] {
  const tabs = types.map((type) => {
    const entry = entryOf(type)
    const below = (type.children ?? []).map(entryOf)
    return below.length > 0 ? { ...entry, children: [{ ...entry, name: allText }, ...below] } : entry
  })
  return [{ id: '', name: allText, typeId: '', children: [] }, ...tabs]
}

/**
 * The only category of a page that was opened for "12", or for "12-34", which has no pills. For an unknown branch all
 * goods show.
 */
export function branchOf(categories: readonly Category[], branch: string): Category {
  const [first, ...below] = branch.split('-')
  const found = first && categories.find(({ id }) => id === first)
  if (!found) return categories[0]!
  return { ...found, typeId: `${MALL_PATH}-${branch}`, children: below.length > 0 ? [] : found.children }
}

/** Widths in px: a character, the space around a name, and the panel's icon. */
const [LETTER, AROUND, ICON] = [15, 32, 56]

/** Estimates whether the tabs are as wide as the window. */
export const fillsWindow = (categories: readonly Pick<Category, 'name'>[], windowWidth: number) =>
  categories.reduce((width, { name }) => width + (LETTER * getByteLength(name)) / 2 + AROUND, ICON) >= windowWidth
