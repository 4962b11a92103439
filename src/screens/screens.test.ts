import { expect, test } from 'vitest'
import { entryPath, homePath, screenPaths } from '@/shell/routes'
import { screens as others } from './others'
import { screensWith } from '.'

test('every page and popup window has its file, and every screen’s file is in the route table', async () => {
  const files = screenPaths()
    .filter((path) => path !== entryPath)
    .map((path) => `.${path}.vue`)
  expect(Object.keys({ ...others, ...(await screensWith(homePath)) }).sort()).toEqual(files.sort())
})
