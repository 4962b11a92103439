import { expect, it } from 'vitest'
import { explanationOf } from './explanation'

it.each<[string | string[], number, string]>([
  [['A', 'B', 'C'], 999, 'AVB'],
  [['A', 'B', 'C'], 888, 'AVC'],
  [['A', 'B', 'C'], 777, 'CVB'],
  [['A', 'B', 'C'], 2, 'C'],
  [['A', 'B', 'C'], 0, 'A'],
  [['A', 'B'], 888, 'AV'],
  [['A', 'B'], 4, ''],
  ['A', 999, 'A'],
  ['', 999, ''],
])('%j in form %i reads "%s"', (explain, form, sentence) => {
  const { before, hasValue, after } = explanationOf(explain, form)
  expect(before + (hasValue ? 'V' : '') + after).toBe(sentence)
})
