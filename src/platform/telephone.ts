import { device } from './device'
import { isInstalled } from './host'
import { dial, dialable } from './otherApps'

/**
 * An Android phone calls at once. Other phones ask first, and so does an Android phone whose owner has refused direct
 * calls.
 */
export async function placeCall(phone: string): Promise<void> {
  const number = dialable(phone)
  if (!number) return
  if (!isInstalled || device().os !== 'android') return dial(number)
  const { QuvanoPhone } = await import('./native')
  await QuvanoPhone.placeCall({ url: `tel:${number}` }).catch(() => dial(number))
}
