/** `npm test` takes these few, which have every kind of mishap among them; `npm run street` names its own. */
const USUAL = '2 13 20 39'

/** "7", "1-200" or several of them, parted by blanks. */
export const seeds = (process.env.STREET_SEEDS ?? USUAL).split(' ').flatMap((range) => {
  const [first, last = first] = range.split('-').map(Number) as [number, number?]
  return Array.from({ length: last - first + 1 }, (_, index) => first + index)
})

export const replayOf = (seed: number) => `npm run street -- ${seed}`
