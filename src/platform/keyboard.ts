import { isInstalled } from './host'
import { standIn } from './standIn'

/** What the browser's own keyboard covers, or the stand-in's while a text is typed. */
function browserKeyboard(): number {
  const isTyping = document.activeElement?.matches('input, textarea, [contenteditable]')
  const covered = innerHeight - (visualViewport?.height ?? innerHeight)
  return isTyping ? Math.max(standIn().keyboardHeight, Math.round(covered)) : 0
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
