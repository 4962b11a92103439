import { expect, it } from 'vitest'
import { setStorage } from '@/platform/storage'
import { useDraft } from './useDraft'

it('leaves the drafts that another tab has kept meanwhile', () => {
  setStorage('userInfo', { id: 7 })
  const mine = useDraft('afterSaleDraft', 'order 1')
  mine.keep({ reason: 'broken' })
  localStorage.setItem('quvano:afterSaleDraft_7', JSON.stringify({ 'order 2': { reason: 'late' } }))
  mine.keep({ reason: 'wrong colour' })
  mine.drop()
  expect(useDraft('afterSaleDraft', 'order 2').left).toEqual({ reason: 'late' })
})
