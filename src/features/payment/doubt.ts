import { watch } from 'vue'
import { t } from '@/locale'
import { showDialog, withdrawDialogs } from '@/shell/dialog'
import { mayBePaid, noteUnpaid } from './useLaunched'

/**
 * Asks who may have paid already before a step that could cost the money. Every button that opens a bank or cancels an
 * unpaid order goes through here. Who says before a payment that nothing was paid isn't asked about it again.
 * `isOpen`: the step is still possible; the question goes when it no longer is.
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
