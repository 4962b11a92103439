import { afterEach, expect, test, vi } from 'vitest'
import { strayTaps } from './strayTaps'

afterEach(() => void vi.useRealTimers())

test.each([
  { second: 'on a page that has come', on: '#other', counts: false },
  { second: 'on a sheet that has come', on: '#sheet', counts: false },
  { second: 'on the same page', on: '#first', counts: true },
  { second: 'a moment later', on: '#other', after: 450, counts: true },
  { second: 'in another place', on: '#other', clientX: 80, counts: true },
  { second: 'where a row has gone', on: '#next', gone: '#first', counts: false },
  { second: 'where an icon was drawn anew', on: '#next', gone: '#icon', counts: true },
  { second: 'of a mouse', on: '#other', pointerType: 'mouse', counts: true },
])('a second tap $second counts: $counts', ({ on, gone, after = 150, clientX = 5, pointerType = 'touch', counts }) => {
  vi.useFakeTimers()
  const app = document.createElement('div')
  app.innerHTML = `
    <section class="page-frame">
      <button id="first"><i id="icon"></i></button><button id="next"></button><div id="sheet" role="dialog"></div>
    </section>
    <section class="page-frame"><button id="other"></button></section>`
  document.body.replaceChildren(app)
  const { press, click } = strayTaps()
  const heard = vi.fn()
  app.addEventListener('pointerdown', press, true)
  app.addEventListener('click', click, true)
  for (const part of app.querySelectorAll('[id]')) part.addEventListener('click', heard)

  function tap(selector: string, finger: PointerEventInit) {
    for (const type of ['pointerdown', 'click'])
      app.querySelector(selector)!.dispatchEvent(new PointerEvent(type, { detail: 1, clientY: 0, ...finger }))
  }
  tap(gone ?? '#first', { pointerType, clientX: 0 })
  if (gone) app.querySelector(gone)!.remove()
  vi.advanceTimersByTime(after)
  tap(on, { pointerType, clientX })
  expect(heard).toHaveBeenCalledTimes(counts ? 2 : 1)
})
