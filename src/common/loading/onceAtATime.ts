/** Makes a load that runs only once at a time. Callers who come while it runs wait for the same answer. */
export function onceAtATime(load: () => Promise<void>): () => Promise<void> {
  let running: Promise<void> | undefined
  return () => (running ??= load().finally(() => (running = undefined)))
}
