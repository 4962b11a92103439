import { createHash } from 'node:crypto'

/**
 * Dice whose throws depend only on the seed and the question, not on earlier throws. So the same ride can be taken
 * again.
 */
export function diceOf(seed: number) {
  const roll = (question: string) => createHash('sha1').update(`${seed} ${question}`).digest().readUInt32BE() / 2 ** 32
  const between = (question: string, least: number, most: number) =>
    least + Math.floor(roll(question) * (most - least + 1))
  return {
    between,
    happens: (question: string, share: number) => roll(question) < share,
    oneOf: <Choice>(question: string, choices: readonly Choice[]) => choices[between(question, 0, choices.length - 1)]!,
  }
}
