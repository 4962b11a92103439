import { expect, test } from 'vitest'
import { entryPath, routes } from '@/shell/routes'
import { screens as others } from './others'
import { screens as taxiMaps } from './taxiMaps'

test('every page and popup window has its file, and every screen’s file is in the route table', () => {
  const paths = routes.flatMap(({ path, window }) => [path, ...(window?.subWindows ?? []).map((popup) => popup.path)])
  const files = paths.filter((path) => path !== entryPath).map((path) => `.${path}.vue`)
  expect(Object.keys({ ...others, ...taxiMaps }).sort()).toEqual(files.sort())
})
