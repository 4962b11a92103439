/** A load that runs once at a time: who asks while it is on its way waits for the same answer. */
export function joined(load: () => Promise<void>): () => Promise<void> {
  let running: Promise<void> | undefined
  return () => (running ??= load().finally(() => (running = undefined)))
}
