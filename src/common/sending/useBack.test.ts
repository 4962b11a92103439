import { expect, it, vi } from 'vitest'
import { currentPage, navigateBack } from '@/shell/navigation'
import { inPage } from '../../../tests/in-page'
import { useBack } from './useBack'

vi.mock('@/shell/navigation')

it('closes its own page and no other', async () => {
  const { result: goBack, page } = inPage(useBack)
  const other = inPage(useBack).page
  vi.mocked(currentPage).mockReturnValue(other)
  await goBack()
  expect(navigateBack).not.toHaveBeenCalled()
  vi.mocked(currentPage).mockReturnValue(page)
  await goBack(2)
  expect(navigateBack).toHaveBeenCalledExactlyOnceWith(2)
})
