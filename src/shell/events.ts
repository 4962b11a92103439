import { getCurrentScope, onScopeDispose } from 'vue'

type Listener = (data: never) => void

const listeners = new Map<string, Set<Listener>>()

/** Hears an app-wide event until the component ends or the returned function is called. */
export function onAppEvent<T>(name: string, listener: (data: T) => void): () => void {
  const all = listeners.get(name) ?? new Set()
  listeners.set(name, all.add(listener))
  const off = () => void all.delete(listener)
  if (getCurrentScope()) onScopeDispose(off)
  return off
}

export function emitAppEvent(name: string, data?: unknown): void {
  for (const listener of [...(listeners.get(name) ?? [])]) listener(data as never)
}
