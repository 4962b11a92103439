/** The seeds that `npm test` takes. They contain every kind of mishap. `npm run street` names its own. */
const USUAL = '2 13 20 39'

/** A seed or a range ("7", "1-200"), or several with blanks between them. */
export const seeds = (process.env.STREET_SEEDS ?? USUAL).split(' ').flatMap((range) => {
  const [first, last = first] = range.split('-').map(Number) as [number, number?]
  return Array.from({ length: last - first + 1 }, (_, index) => first + index)
})

export const replayOf = (seed: number) => `npm run street -- ${seed}`
