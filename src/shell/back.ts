/** Closes what lies over the page. Such layers go first when the user wants back. */
type Layer = () => void

const layers: Layer[] = []

/** Until released, the next wish to go back calls `close` and nothing else. */
export function claimBack(close: Layer): () => void {
  layers.push(close)
  return () => {
    const place = layers.lastIndexOf(close)
    if (place >= 0) layers.splice(place, 1)
  }
}

export function closeTopLayer(): boolean {
  const close = layers.pop()
  close?.()
  return close !== undefined
}
