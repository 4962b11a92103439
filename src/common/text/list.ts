/** The list without the item if it held it, otherwise with the item at its end. */
export const toggled = <Item>(list: readonly Item[], item: Item): Item[] =>
  list.includes(item) ? list.filter((other) => other !== item) : [...list, item]

/**
 * Drops rows that are in the list already. A new row pushes the others down, so that the next page may begin with rows
 * of the last one.
 */
export function onceEach<Row>(rows: readonly Row[], key: keyof Row): Row[] {
  const seen = new Set<unknown>()
  return rows.filter((row) => !seen.has(row[key]) && seen.add(row[key]))
}
