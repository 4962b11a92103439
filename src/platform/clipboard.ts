import { isInstalled } from './host'

export async function copyText(text: string): Promise<void> {
  if (!isInstalled) return navigator.clipboard.writeText(text)
  const { Clipboard } = await import('@capacitor/clipboard')
  await Clipboard.write({ string: text })
}
