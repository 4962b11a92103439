import DOMPurify from 'dompurify'
import { LOOKS, TAGS } from './allowed'

// A screen reader would read out the address of a picture without a description.
DOMPurify.addHook('afterSanitizeAttributes', (node) => {
  if (node.tagName === 'IMG' && !node.hasAttribute('alt')) node.setAttribute('alt', '')
})

/** Keeps the formatting that the operator's editors use, and removes all that runs a script or sends a form. */
export function sanitize(html: string): string {
  return DOMPurify.sanitize(html, {
    ALLOWED_TAGS: TAGS,
    ALLOWED_ATTR: [...LOOKS, 'alt', 'href', 'poster', 'src'],
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  })
}
