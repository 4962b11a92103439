import { watch } from 'vue'
import { t } from '@/locale'
import { showDialog, withdrawDialogs } from '@/shell/dialog'
import { mayBePaid, noteUnpaid } from './useOrderMoney'

/**
 * Asks passengers who may have paid already before a step that could cost them the money. Every button that opens a
 * bank or cancels an unpaid order calls this. If they answer before a payment that nothing was paid, they aren't asked
 * about the earlier tries again. `isOpen` says whether the step is still possible; when it isn't any more, the question
 * goes away.
 */
export async function isMeant(step: 'pay' | 'cancel', payment: string, isOpen: () => boolean): Promise<boolean> {
  if (!mayBePaid(payment)) return true
  const stop = watch(isOpen, (isStillOpen) => isStillOpen || withdrawDialogs())
  const { confirm } = await showDialog({
    title: t('payment.doubt.title'),
    content: t(`payment.doubt.${step}.text`),
    confirmText: t(`payment.doubt.${step}.confirm`),
    cancelText: t('payment.doubt.wait'),
    isCancelMain: true,
  })
  stop()
  if (confirm && step === 'pay') noteUnpaid(payment)
  return confirm && isOpen()
}
