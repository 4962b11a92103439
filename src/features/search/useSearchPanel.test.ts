import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { inPage } from '../../../tests/in-page'
import { useSearchPanel } from './useSearchPanel'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Gives names after 100 ms, for "slow" after a second, and for "lost" never. */
function suggest({ keyword }: { keyword: string }) {
  return new Promise<{ data: string[] }>((resolve, reject) => {
    const answer = () => (keyword === 'lost' ? reject({ code: 500 }) : resolve({ data: [`${keyword} cup`] }))
    setTimeout(answer, keyword === 'slow' ? 1000 : 100)
  })
}

type Step = 'focus' | 'blur' | 'clear' | 'search' | number | { type: string }

async function play(firstText: string, steps: Step[]) {
  const panel = inPage(() => useSearchPanel(suggest, firstText)).result
  for (const step of steps) {
    if (typeof step === 'number') await vi.advanceTimersByTimeAsync(step)
    else if (typeof step === 'object') panel.box.type(step.type)
    else if (step === 'search') panel.closeWith('cake')
    else panel[step]()
  }
  return panel
}

test.each<[string, string, Step[], boolean]>([
  ['an empty box opens it at once', '', ['focus'], true],
  ['a box with text waits for its suggestions', 'tea', ['focus', 99], false],
  ['and opens it with them', 'tea', ['focus', 100], true],
  ['also when typing has outrun them', 'slow', ['focus', { type: 'tea' }, 100], true],
  ['but not when they fail', 'lost', ['focus', 500], false],
  ['nor when the box was left', 'slow', ['focus', 'blur', 1000], false],
  ['nor over the results of a search', 'slow', ['focus', 'search', 1000], false],
  ['it outlasts the focus for a moment', '', ['focus', 'blur', 149], true],
  ['and then closes', '', ['focus', 'blur', 150], false],
  ['unless the focus is back', '', ['focus', 'blur', 100, 'focus', 500], true],
  ['clearing keeps it open', 'tea', ['blur', 'clear', 299, 'blur', 500], true],
  ['but not for ever', 'tea', ['clear', 300, 'blur', 150], false],
])('the panel: %s', async (_case, text, steps, isOpen) => {
  expect((await play(text, steps)).isOpen.value).toBe(isOpen)
})

test.each<[string, Step[], string[]]>([
  ['are those of the newest text', [{ type: 'slow' }, { type: 'tea' }, 2000], ['tea cup']],
  ['stay when the next ones fail', [{ type: 'tea' }, 100, { type: 'lost' }, 100], ['tea cup']],
  ['go with the text, also those on their way', [{ type: 'tea' }, 100, { type: 'slow' }, { type: '' }, 2000], []],
])('suggestions %s', async (_case, steps, names) => {
  expect((await play('', steps)).box.suggestions.value.map(({ name }) => name)).toEqual(names)
})
