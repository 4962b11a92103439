import { afterEach, expect, it, vi } from 'vitest'
import { hideLoading, loading, showLoading } from '@/shell/loading'
import type { Page } from '@/shell/page'
import { inPage } from '../../../tests/in-page'
import { useIndicator } from './useIndicator'

const shell = vi.hoisted(() => ({ top: undefined as Page | undefined }))
vi.mock('@/shell/navigation', async (original) => ({ ...(await original<object>()), currentPage: () => shell.top }))
afterEach(hideLoading)

function open() {
  const { result: withIndicator, page } = inPage(useIndicator)
  const ends: (() => void)[] = []
  const begin = (title: string) => withIndicator(() => new Promise<void>((resolve) => ends.push(resolve)), title)
  shell.top = page
  return { page, begin, ends }
}

it('stands until the last step is over, and comes back with its page', async () => {
  const { page, begin, ends } = open()
  const steps = [begin('a'), begin('b')]
  ends[0]!()
  await steps[0]
  expect(loading.value?.title).toBe('b')
  page.hide()
  hideLoading()
  page.show()
  expect(loading.value?.title).toBe('b')
  ends[1]!()
  await steps[1]
  expect(loading.value).toBeNull()
})

it('leaves the next page’s alone, whether a step ends or begins behind it', async () => {
  const { begin, ends } = open()
  const step = begin('a')
  shell.top = undefined
  showLoading({ title: 'next page' })
  const late = begin('b')
  ends.forEach((end) => end())
  await Promise.all([step, late])
  expect(loading.value?.title).toBe('next page')
})
