import { isInstalled, isPlayed } from './host'
import { standIn } from './standIn'
import { getStorage, setStorage } from './storage'

/** The height that a keyboard covers: the browser's own, or the stand-in's while a text is typed. */
function browserKeyboard(): number {
  const isTyping = document.activeElement?.matches('input, textarea, [contenteditable]')
  const { height, scale } = visualViewport ?? { height: innerHeight, scale: 1 }
  // Fingers that enlarge the page make its visible part smaller, but not the room above a keyboard.
  const covered = innerHeight - height * scale
  return isTyping ? Math.max(isPlayed ? standIn().keyboardHeight : 0, Math.round(covered)) : 0
}

function onBrowserKeyboard(listener: (height: number) => void): () => void {
  let last = 0
  const check = () => {
    const height = browserKeyboard()
    if (height !== last) listener((last = height))
  }
  const ending = new AbortController()
  document.addEventListener('focusin', check, ending)
  document.addEventListener('focusout', check, ending)
  visualViewport?.addEventListener('resize', check, ending)
  return () => ending.abort()
}

/** Hears the soft keyboard's height in px at each change; 0 when it has gone. */
export function onKeyboardHeight(listener: (height: number) => void): () => void {
  if (!isInstalled) return onBrowserKeyboard(listener)
  const handles = import('@capacitor/keyboard').then(({ Keyboard }) =>
    Promise.all([
      Keyboard.addListener('keyboardWillShow', ({ keyboardHeight }) => listener(keyboardHeight)),
      Keyboard.addListener('keyboardWillHide', () => listener(0)),
    ]),
  )
  return () => void handles.then((all) => all.forEach((handle) => handle.remove()))
}

const STORED = 'quvano_keyboardHeight'
/** A phone that hasn't shown a soft keyboard after this many milliseconds has none. */
const PATIENCE = 1000

/** Opens the soft keyboard for a moment and gives its height in px; 0 where there is none. */
export async function measureKeyboard(): Promise<number> {
  const field = Object.assign(document.createElement('input'), { tabIndex: -1, ariaHidden: 'true' })
  // Phones zoom in on a field with smaller letters.
  field.style.cssText = 'position: fixed; top: 0; opacity: 0; font-size: 16px; pointer-events: none'
  document.body.append(field)
  let stop = () => {}
  const height = await new Promise<number>((resolve) => {
    stop = onKeyboardHeight((px) => px > 0 && resolve(px))
    setTimeout(resolve, PATIENCE, 0)
    field.focus()
  })
  stop()
  field.blur()
  field.remove()
  if (height > 0) setStorage(STORED, height)
  return height
}

/** The height that was measured last; 0 if it never was. */
export const storedKeyboardHeight = () => Number(getStorage(STORED)) || 0
