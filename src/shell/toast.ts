import { shallowRef } from 'vue'

export type ToastIcon = 'none' | 'success' | 'error' | 'loading'
/** `image` is a picture in place of the icon. */
export type ToastOptions = { title: string; icon?: ToastIcon; image?: string; duration?: number; mask?: boolean }

export const toast = shallowRef<ToastOptions | null>(null)
let timer: ReturnType<typeof setTimeout> | undefined

/** Shows a toast in place of the one before. */
export function showToast(options: ToastOptions): void {
  clearTimeout(timer)
  toast.value = { ...options }
  timer = setTimeout(hideToast, options.duration ?? 1500)
}

export function hideToast(): void {
  clearTimeout(timer)
  toast.value = null
}
