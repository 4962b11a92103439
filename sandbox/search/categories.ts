import type { GoodsType } from '../../src/common/api/deals'

/** A node of the operator's tree, with the deals or goods that lie directly under it. */
export type Category<Held> = {
  id: number
  names: [hant: string, hans: string, en: string]
  holds?: Held[]
  below?: Category<Held>[]
}

/** `above` are the ids of its ancestors, from the top down. */
export function shownCategory({ id, names, below = [] }: Category<unknown>, above: number[] = []): GoodsType {
  const [typeNameZhHant, typeNameZhHans, typeNameEn] = names
  const children = below.map((category) => shownCategory(category, [...above, id]))
  return { id, parentPath: [0, ...above].join(), typeNameZhHant, typeNameZhHans, typeNameEn, children }
}

const allIn = <Held>({ holds = [], below = [] }: Category<Held>): Held[] => [...holds, ...below.flatMap(allIn)]

/**
 * Everything under a node. `typeId` is the path from the root, as in "1-4-41". A path that doesn't exist gives nothing.
 */
export function heldUnder<Held>(root: Category<Held>, typeId: string): Held[] {
  let level: Category<Held> | undefined = { ...root, below: [root] }
  for (const id of typeId.split('-')) level = level?.below?.find((category) => category.id === Number(id))
  return level ? allIn(level) : []
}
