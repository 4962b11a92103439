import { shallowRef } from 'vue'
import { emitAppEvent } from '@/shell/events'
import { currentPage } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { popupWindow } from '@/shell/windows'
import type { NoticeType, PageNotice } from '../records'

/** Short notices. The home tab shows them in a window, other pages in the page itself. */
export function useNotices() {
  const notice = shallowRef<PageNotice>({ list: [], show: false, type: 'withdrawal' })

  async function showNoticeModal(promptContent: string, type: NoticeType) {
    const list = [{ promptContent }]
    const window = currentPage().path === homePath && popupWindow('noticePopup')
    if (!window) return void (notice.value = { list, show: true, type })
    await window.show('fade-in', 300)
    emitAppEvent('notice-popup', { type, list })
  }

  return { notice, showNoticeModal }
}
