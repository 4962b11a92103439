import { computed } from 'vue'
import { type NoticeItem, setRead } from '@/common/api/notice'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { usePagedList } from '@/common/loading/usePagedList'
import { goWebview } from '@/common/opening/openPages'
import { rethrowBug } from '@/common/rethrowBug'
import { useOnward } from '@/common/sending/useOnward'
import { alert } from '@/common/showing/toast'
import { onceEach } from '@/common/text/list'
import { storedToken } from '@/common/token'
import { HISTORY_PAGE } from '@/features/feedback/pages'
import { ORDERS, PLATFORM, SERVICE, categoryOf, noticesOf } from '@/features/messages/categories'
import { t } from '@/locale'
import { onReachBottom, onUnload, usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { tellNoticesRead } from '../refresh'
import { targetOf } from './orderTypes'

/** The notices of the category in the query. After a visit all of them count as read, unless none has loaded. */
export function useNoticeList() {
  const page = usePage()
  const { isHere } = useOnward()
  // Without a category, "read" would mean every notice of every category.
  const category = categoryOf(page.query.type) ?? categoryOf(SERVICE)!
  const customNote = String(category.type)
  const token = storedToken()
  const pages = usePagedList((query) => noticesOf(category.type, query), { pageSize: 6, followsPage: false })
  const rows = computed(() => onceEach(pages.rows.value, 'id'))

  function markRead({ id }: NoticeItem) {
    setRead({ customNote, id }).then(() => {
      pages.rows.value = pages.rows.value.map((row) => (row.id === id ? { ...row, status: 1 } : row))
    }, rethrowBug)
  }

  function goOrderDetail(notice: NoticeItem) {
    markRead(notice)
    const target = targetOf(notice)
    if (!target) return alert(t('message.messageList.messageError'))
    void ('web' in target ? goWebview(target.web, true) : navigateTo(target.page))
  }

  function messageDetails(notice: NoticeItem) {
    const { id, type, status, bizId, createTime } = notice
    if (Number(status) === 0) markRead(notice)
    const isReply = Number(type) === PLATFORM
    void navigateTo(
      isReply ? pageUrl(HISTORY_PAGE, { bizId, createTime }) : pageUrl('/pages/message/messageDetails', { id }),
    )
  }

  function open(notice: NoticeItem) {
    if (!isHere()) return
    if (category.type === ORDERS) goOrderDetail(notice)
    else messageDetails(notice)
  }

  page.title.value = t(category.title)
  // A notice that has come meanwhile must show, since leaving the page marks all of them as read.
  onShowOrChange(pages.reload)
  onReachBottom(() => (pages.status.value === 'nomore' ? alert(t('common.tip.noMoreNews')) : void pages.loadMore()))
  onUnload(() => {
    if (pages.isLoaded.value && token && token === storedToken())
      setRead({ customNote }).then(tellNoticesRead, rethrowBug)
  })

  return { category, pages, rows, open }
}
