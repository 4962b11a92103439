import { happen } from '../standIn'
import { overApp } from './dialog'
import type { PushPayload } from './phone'

const DURATION = 6000

/** Comes down from the phone's upper edge and goes by itself. */
export function showNotification(title: string, content: string, payload: PushPayload): void {
  const banner = document.createElement('button')
  banner.className = 'notification'
  banner.popover = 'manual'
  const [strong, span] = [document.createElement('strong'), document.createElement('span')]
  strong.textContent = title
  span.textContent = content
  banner.append(strong, span)
  const remove = overApp(banner)
  banner.showPopover()
  setTimeout(remove, DURATION)
  banner.addEventListener('click', () => {
    remove()
    happen({ push: payload, tapped: true })
  })
}
