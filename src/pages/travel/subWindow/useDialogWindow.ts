import { ref, shallowRef } from 'vue'
import { useDelay } from '@/common/use/useDelay'
import { onAppEvent } from '@/shell/events'
import { useWindow } from '@/shell/windows'

/** Milliseconds in which a closed window fades. */
const FADING = 300

/** A popup window around one dialog: an event brings its content, and the dialog goes when the window has faded. */
export function useDialogWindow<Content extends object>(event?: string) {
  const window = useWindow()
  const delay = useDelay()
  const content = shallowRef<Content>()
  const show = ref(false)

  function open(next?: Content) {
    content.value = next
    show.value = true
  }
  if (event) onAppEvent<Content>(event, open)

  async function close() {
    window.hide('fade-out', FADING)
    await delay(FADING)
    // In the meantime the next dialog may have come.
    if (!window.isVisible) show.value = false
  }

  return { window, content, show, open, close }
}
