import { happen } from '../standIn'
import { overApp, say } from './dialog'
import type { PushPayload } from './phone'

/** A banner that comes down from the phone's upper edge and goes by itself. */
function showBanner(tag: 'button' | 'aside', title: string, content: string, duration: number) {
  const banner = document.createElement(tag)
  banner.className = 'notification'
  banner.popover = 'manual'
  const [strong, span] = [document.createElement('strong'), document.createElement('span')]
  strong.textContent = title
  span.textContent = content
  banner.append(strong, span)
  const remove = overApp(banner)
  banner.showPopover()
  setTimeout(remove, duration)
  return { banner, remove }
}

export function showNotification(title: string, content: string, payload: PushPayload): void {
  const { banner, remove } = showBanner('button', title, content, 6000)
  banner.addEventListener('click', () => {
    remove()
    happen({ push: payload, tapped: true })
  })
}

/**
 * Shows the SMS with a code. It lets taps through to the app, and goes when as many digits have been typed as the code
 * has.
 */
export function showSms(code: string): void {
  const title = say(`驗證碼 ${code}`, `Your code is ${code}`)
  const { remove } = showBanner('aside', title, say('短訊 · Quvano', 'SMS · Quvano'), 20_000)
  let typed = 0
  function count(event: Event) {
    typed += (event as InputEvent).data?.length ?? 0
    if (typed < code.length) return
    document.removeEventListener('input', count, true)
    remove()
  }
  document.addEventListener('input', count, true)
}
