import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { inPage } from '../../tests/in-page'
import { onAnswer, onShow } from './lifecycle'

it('gives the newest answer once, after the show hooks', async () => {
  const heard: unknown[] = []
  const { page } = inPage(() => {
    onAnswer('choice', (choice) => heard.push(choice))
    onShow(() => heard.push('show'))
  })
  page.hide()
  for (const choice of ['old', 'new']) page.answers.set('choice', choice)
  await nextTick()
  expect(heard).toEqual(['show'])
  for (let i = 0; i < 2; i++) {
    page.show()
    await nextTick()
    page.hide()
    await nextTick()
  }
  expect(heard).toEqual(['show', 'show', 'new', 'show'])
})
