type Listener = (data: never) => void

/** An end of the channel between a page and its opener. */
export interface Channel {
  emit(name: string, data?: unknown): void
  on<T>(name: string, listener: (data: T) => void): () => void
}

class End implements Channel {
  other!: End
  private listeners = new Map<string, Set<Listener>>()
  private waiting: { name: string; data: unknown }[] = []

  emit(name: string, data?: unknown) {
    this.other.receive(name, data)
  }

  on<T>(name: string, listener: (data: T) => void) {
    const listeners = this.listeners.get(name) ?? new Set()
    this.listeners.set(name, listeners.add(listener))
    const missed = this.waiting.filter((message) => message.name === name)
    this.waiting = this.waiting.filter((message) => message.name !== name)
    for (const message of missed) listener(message.data as T)
    return () => void listeners.delete(listener)
  }

  private receive(name: string, data: unknown) {
    const listeners = this.listeners.get(name)
    if (!listeners?.size) this.waiting.push({ name, data })
    else for (const listener of [...listeners]) listener(data as never)
  }
}

/**
 * Makes a channel, and gives its two ends, which hear each other. A message that is sent before the other side listens
 * waits for it.
 */
export function openChannel(): [Channel, Channel] {
  const [one, two] = [new End(), new End()]
  one.other = two
  two.other = one
  return [one, two]
}
