/** Closes a sheet or dialog over the page. Such layers close first when the user goes back. */
type Layer = () => void

const layers: Layer[] = []

/** Until it is released, going back only calls `close`. */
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
