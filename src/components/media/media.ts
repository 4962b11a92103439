/**
 * Puts a product's videos and pictures into one list whose items carry their kind, and takes the
 * addresses of one kind out again.
 */
export type MediaItem = { url: string; type: 'image' | 'video' }

/** A product's media, videos first. */
export const mediaOf = (videos: readonly string[], pictures: readonly string[]): MediaItem[] => [
  ...videos.map((url) => ({ url, type: 'video' as const })),
  ...pictures.map((url) => ({ url, type: 'image' as const })),
]

export const urlsOf = (list: readonly MediaItem[], kind: MediaItem['type']) =>
  list.filter(({ type }) => type === kind).map(({ url }) => url)
