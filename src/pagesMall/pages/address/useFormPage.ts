import { useBackAfter } from '@/common/sending/useBack'
import { useIndicator } from '@/common/sending/useIndicator'
import { success } from '@/common/showing/toast'
import { hideThirdH5Head } from '@/features/bridge/driverApp'
import { t } from '@/locale'
import { onUnload, usePage } from '@/shell/lifecycle'
import { useStore } from '@/store'

const TEXTS = {
  save: ['mall.common.saveLoad', 'mall.common.saveSuccesss'],
  edit: ['mall.common.editLoad', 'mall.common.editSuccesss'],
  delete: ['mall.common.delLoad', 'mall.common.delSuccesss'],
} as const

/** Shared by the address form and the store choice: a title for each mode, and a last step that goes back. */
export function useFormPage(title: string) {
  const page = usePage()
  const withIndicator = useIndicator()
  const goBackSoon = useBackAfter(1000)

  if (useStore().isDriverApp) hideThirdH5Head(true, page, title)
  else page.title.value = title

  const gone = new Promise<void>((resolve) => onUnload(resolve))

  /** Sends the form and goes back. The opener is told as the page closes, even if the passenger leaves sooner. */
  async function finish(kind: keyof typeof TEXTS, step: () => Promise<unknown>, tellOpener?: () => void) {
    const [busy, done] = TEXTS[kind]
    await withIndicator(step, t(busy))
    void gone.then(tellOpener)
    success(t(done))
    await goBackSoon()
  }

  return { finish }
}
