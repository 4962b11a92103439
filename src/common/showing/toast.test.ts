import { afterEach, expect, it, vi } from 'vitest'
import { loading } from '@/shell/loading'
import { hideToast, toast } from '@/shell/toast'
import { alert, error, hideLoading, showLoading, success } from './toast'

afterEach(() => hideToast())

it.each([
  ['9 letters', 1000],
  ['10 letters', 1500],
  ['eleven long', 2000],
])('"%s" stays %d ms', (title, duration) => {
  alert({ title, duration: 9000 } as object)
  expect(toast.value).toMatchObject({ title, duration, icon: 'none' })
})

it('has an icon for each kind, unless the options name one', () => {
  error('a')
  expect(toast.value?.icon).toBe('error')
  success({ title: 'a', icon: 'loading' })
  expect(toast.value?.icon).toBe('loading')
})

it('shows no empty box, but goes on', () => {
  const next = vi.fn()
  alert(undefined, next)
  expect(toast.value).toBeNull()
  expect(next).toHaveBeenCalledOnce()
})

it('blocks touches while something loads', () => {
  showLoading()
  expect(loading.value).toMatchObject({ mask: true })
  hideLoading()
  expect(loading.value).toBeNull()
})
