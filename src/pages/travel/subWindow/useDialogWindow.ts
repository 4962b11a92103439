import { ref, shallowRef } from 'vue'
import { useDelay } from '@/common/time/useDelay'
import { onAppEvent } from '@/shell/events'
import { useWindow } from '@/shell/windows'

/** Milliseconds in which a closed window fades. */
const FADING = 300

/**
 * A popup window with a single dialog. An event brings the dialog's content, and the dialog is removed when the window
 * has faded.
 */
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
    // The next dialog may have come in the meantime.
    if (!window.isVisible) show.value = false
  }

  return { window, content, show, open, close }
}
