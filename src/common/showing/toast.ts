import * as loading from '@/shell/loading'
import { type ToastIcon, type ToastOptions, showToast } from '@/shell/toast'

/** The options of a toast. Its duration depends only on the length of its text. */
export type AlertOptions = Partial<Omit<ToastOptions, 'duration'>>

function durationOf(title: string): number {
  if (title === '' || title.length === 10) return 1500
  return title.length < 10 ? 1000 : 2000
}

function show(icon: ToastIcon, content: string | AlertOptions | null | undefined, onShown?: () => void) {
  const options = { icon, ...(typeof content === 'object' ? content : { title: content }) }
  const title = options.title ?? ''
  // A refusal without a reason would show as an empty black box.
  if (title || options.icon !== 'none') showToast({ ...options, title, duration: durationOf(title) })
  onShown?.()
}

type Toast = (content: string | AlertOptions | null | undefined, onShown?: () => void) => void

export const alert: Toast = (content, onShown) => show('none', content, onShown)
export const error: Toast = (content, onShown) => show('error', content, onShown)
export const success: Toast = (content, onShown) => show('success', content, onShown)

/** Blocks touches until it is hidden. Without a title it says "loading" in the app's language. */
export function showLoading(title?: string, onShown?: () => void): void {
  loading.showLoading({ title: title || undefined, mask: true })
  onShown?.()
}

export const hideLoading = loading.hideLoading
