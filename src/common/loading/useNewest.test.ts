import { expect, it } from 'vitest'
import { effectScope } from 'vue'
import { useNewest } from './useNewest'

const settled = () => new Promise((resolve) => setTimeout(resolve))

it('lets only the newest request answer or fail', async () => {
  const scope = effectScope()
  const newest = scope.run(useNewest)!
  const heard: string[] = []
  const ask = (name: string, request: Promise<string>) =>
    newest(request).then(
      (answer) => heard.push(`${name} ${answer}`),
      (failure) => heard.push(`${name} failed: ${failure}`),
    )
  void ask(
    'slow',
    settled().then(() => 'too late'),
  )
  void ask(
    'broken',
    settled().then(() => Promise.reject('offline')),
  )
  void ask('last', Promise.resolve('answer'))
  await settled()
  await settled()
  expect(heard).toEqual(['last answer'])

  void ask('only', Promise.reject('offline'))
  await settled()
  expect(heard.at(-1)).toBe('only failed: offline')

  void ask('cleared', Promise.resolve('answer'))
  newest.drop()
  void ask('left', Promise.resolve('answer'))
  scope.stop()
  await settled()
  expect(heard).toHaveLength(2)
})
