import { onKeyboardHeight } from '@/platform/keyboard'
import { setStorage } from '@/platform/storage'

/** A phone that hasn't brought up its keyboard by then has none on the screen. */
const PATIENCE = 1000

/** Opens the soft keyboard for a moment and gives its height in px, which chats use too; 0 where there is none. */
export async function measureKeyboard(): Promise<number> {
  const field = Object.assign(document.createElement('input'), { tabIndex: -1, ariaHidden: 'true' })
  // Larger letters keep phones from zooming in on it.
  field.style.cssText = 'position: fixed; top: 0; opacity: 0; font-size: 16px; pointer-events: none'
  document.body.append(field)
  let stop = () => {}
  const height = await new Promise<number>((resolve) => {
    stop = onKeyboardHeight((px) => px > 0 && resolve(px))
    setTimeout(resolve, PATIENCE, 0)
    field.focus()
  })
  stop()
  field.remove()
  if (height > 0) setStorage('quvano_keyboardHeight', height)
  return height
}
