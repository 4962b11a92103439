import { device } from './device'
import { isInstalled } from './host'
import { dial, dialable } from './otherApps'

/** Android rings at once. Other phones, and an Android on which the person has refused that, ask first. */
export async function placeCall(phone: string): Promise<void> {
  const number = dialable(phone)
  if (!number) return
  if (!isInstalled || device().os !== 'android') return dial(number)
  const { QuvanoPhone } = await import('./native')
  await QuvanoPhone.placeCall({ url: `tel:${number}` }).catch(() => dial(number))
}
