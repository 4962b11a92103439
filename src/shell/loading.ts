import { shallowRef } from 'vue'

export type LoadingOptions = { title?: string; mask?: boolean }

/** The loading indicator, one for the whole app. */
export const loading = shallowRef<LoadingOptions | null>(null)

export function showLoading(options: LoadingOptions = {}): void {
  loading.value = options
}

export function hideLoading(): void {
  loading.value = null
}
