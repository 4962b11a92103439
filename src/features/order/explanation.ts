/**
 * For each form of sentence, the indexes of the keys before and after its value. Languages put the value in different
 * places.
 */
const FORMS: Record<number, [before: number, after: number]> = { 999: [0, 1], 888: [0, 2], 777: [2, 1] }

/** The keys of a state's explanation. A number that is no form chooses a single key, and the sentence has no value. */
export function explanationOf(explain: string | string[], explainIndex: number) {
  if (!Array.isArray(explain)) return { before: explain, hasValue: false, after: '' }
  const form = FORMS[explainIndex]
  if (!form) return { before: explain[explainIndex] ?? '', hasValue: false, after: '' }
  return { before: explain[form[0]] ?? '', hasValue: true, after: explain[form[1]] ?? '' }
}
