const VIDEO = '<video playsinline autoplay loop controls muted style="width: 100%"'
const PARAGRAPH = '<p style="display: flex;flex-direction: column;"'
const PICTURE = '<img style="width:100%;height:auto;margin:0;padding:0;vertical-align:bottom;"'

function decoded(text: string): string {
  try {
    return decodeURI(text)
  } catch {
    return text
  }
}

/**
 * A merchant's description, laid out for a phone. Merchants embed videos as frames. The text is safe only after
 * `qv-rich-text` has cleaned it.
 */
export const descriptionOf = (goodsDetail?: string | null) =>
  decoded(goodsDetail ?? '')
    .replace(/<iframe/gi, VIDEO)
    .replace(/<\/iframe>/gi, '</video>')
    .replace(/<p(?=[\s>])/gi, PARAGRAPH)
    .replace(/<img/gi, PICTURE)
