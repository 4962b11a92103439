import { shallowRef } from 'vue'

export type ToastIcon = 'none' | 'success' | 'error' | 'loading'
/** `image` is a picture that stands in the icon's place. */
export type ToastOptions = { title: string; icon?: ToastIcon; image?: string; duration?: number; mask?: boolean }

export const toast = shallowRef<ToastOptions | null>(null)
let timer: ReturnType<typeof setTimeout> | undefined

/** One toast at a time; a new one takes the place of the old. */
export function showToast(options: ToastOptions): void {
  clearTimeout(timer)
  toast.value = { ...options }
  timer = setTimeout(hideToast, options.duration ?? 1500)
}

export function hideToast(): void {
  clearTimeout(timer)
  toast.value = null
}
