export type Choice<Row> = {
  /** The chosen row of each column, and its index there. */
  value: Row[]
  indexes: number[]
}

type Columns<Row> = readonly (readonly Row[])[]

export const fieldOf = (row: object | undefined, name: string) => (row as Record<string, unknown> | undefined)?.[name]

/** The index of the wished row. If that can't be chosen, the next row that can, or else the last before it. */
function placeIn(rows: readonly object[], wish = 0): number {
  const open = rows.flatMap((row, index) => (fieldOf(row, 'disabled') ? [] : [index]))
  return open.find((index) => index >= wish) ?? open.at(-1) ?? 0
}

/** The index of the row at which a wheel should stand, if that row is known. */
export type WishOf<Row> = (rows: readonly Row[], column: number) => number | undefined

/**
 * The columns of the picker. With `childrenKey` each chosen row brings the next column, as long as it has children.
 * Below a row that has gone, the wheels begin anew. Otherwise a wheel that is open at midnight would turn from the 31st
 * of December to the 31st of January.
 */
export function wheelsOf<Row extends object>(columns: Columns<Row>, wishOf: WishOf<Row>, childrenKey?: string) {
  const wheels: { rows: readonly Row[]; index: number }[] = []
  let rows: readonly Row[] | undefined = columns[0]
  let wish: number | undefined
  while (rows) {
    wish = childrenKey && wish === -1 ? -1 : wishOf(rows, wheels.length)
    const index = placeIn(rows, wish)
    wheels.push({ rows, index })
    const children: Row[] | null = childrenKey ? (fieldOf(rows[index], childrenKey) as Row[] | null) : null
    if (childrenKey) rows = children?.length ? children : undefined
    else rows = columns[wheels.length]
  }
  return wheels
}
