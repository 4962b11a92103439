import { type FunctionalComponent, type VNodeChild, h } from 'vue'
import { LOOKS, TAGS } from './allowed'

/** Elements whose text isn't meant for readers. */
const WORDLESS = 'audio iframe math noembed noframes noscript script style svg template title xmp'.split(' ')

function drawn(parent: Node): VNodeChild[] {
  return [...parent.childNodes].flatMap((node) => {
    if (node.nodeType === Node.TEXT_NODE) return node.textContent
    if (!(node instanceof Element) || WORDLESS.includes(node.localName)) return []
    if (!TAGS.includes(node.localName)) return drawn(node)
    const looks = [...node.attributes].filter(({ name }) => LOOKS.includes(name))
    return h(node.localName, Object.fromEntries(looks.map(({ name, value }) => [name, value])), drawn(node))
  })
}

/**
 * The words of a formatted text, each in the place where the cleaned text will have it. Links, pictures and videos have
 * no address yet, since only the cleaner can judge those. Descriptions of pictures come later too, since they change the
 * size of a picture without an address. Styles stay as they are, as they do in the cleaned text.
 */
export const PlainWords: FunctionalComponent<{ html: string }> = ({ html }) =>
  h('div', drawn(new DOMParser().parseFromString(html, 'text/html').body))
