import DOMPurify from 'dompurify'

const TAGS =
  'a abbr b blockquote br caption center code col colgroup dd del div dl dt em figcaption figure font h1 h2 h3 h4 h5 h6 hr i img ins li mark ol p pre s section small source span strong sub sup table tbody td tfoot th thead tr u ul video'
const ATTRIBUTES =
  'align alt autoplay bgcolor border cellpadding cellspacing color colspan controls height href loop muted playsinline poster rowspan size src style title valign width'

// A screen reader would read out the address of a picture without a description.
DOMPurify.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName === 'IMG' && !node.hasAttribute('alt')) node.setAttribute('alt', '')
})

/** Keeps the formatting that the operator's editors use, and removes all that runs a script or sends a form. */
export function sanitize(html: string): string {
  return DOMPurify.sanitize(html, {
    ALLOWED_TAGS: TAGS.split(' '),
    ALLOWED_ATTR: ATTRIBUTES.split(' '),
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  })
}
