import { computed, ref } from 'vue'
import {
  type Conversation,
  bizRideOrderMessageClearUnRead,
  bizRideOrderMessageDel,
  bizRideOrderMessageGetUnReadCount,
  bizRideOrderMessageList,
  bizRideOrderMessageUnreadInfo,
} from '@/common/api/chat'
import { usePagedList } from '@/common/loading/usePagedList'
import { type Ask, usePolling } from '@/common/loading/usePolling'
import { rethrowBug } from '@/common/rethrowBug'
import { orDone } from '@/common/sending/orDone'
import { andReload } from '@/common/sending/reload'
import { onceEach } from '@/common/text/list'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { withMessage } from './conversations'

export type Conversations = ReturnType<typeof useConversations>

/** The rides with messages, and the number of the drivers' unread ones. */
export function useConversations() {
  const pages = usePagedList(bizRideOrderMessageList, { followsPage: false })
  const polling = usePolling(getLastMessage, { interval: 5000 })
  const rows = computed(() => onceEach(pages.rows.value, 'batchNo'))
  const unReadChatNum = ref(0)
  /**
   * The number of the newest request for the total. Only its answer counts, but older ones must end too, since the
   * polling waits for them.
   */
  let newestTotal = 0

  async function loadTotal() {
    const mine = ++newestTotal
    const { data } = await bizRideOrderMessageGetUnReadCount()
    if (mine === newestTotal) unReadChatNum.value = Number(data) || 0
  }

  function zeroTotal() {
    newestTotal++
    unReadChatNum.value = 0
  }

  /** Loads the latest message of the newest conversation. Only its driver may still write. */
  async function getLastMessage(ask: Ask) {
    const [first] = rows.value
    if (!first) {
      await ask(() => pages.refresh())
      if (rows.value.length > 0) await ask(loadTotal)
      return
    }
    const { data } = await ask(() => bizRideOrderMessageUnreadInfo(first.batchNo))
    if (!data?.lastUnReadMessage) return
    pages.rows.value = withMessage(pages.rows.value, data.lastUnReadMessage, Number(data.unReadCount) || 0)
    await ask(loadTotal)
  }

  async function reload() {
    loadTotal().catch(rethrowBug)
    await pages.refresh()
    if (pages.isLoaded.value) polling.start({ isLater: true })
  }

  function markRead(isMeant: (row: Conversation) => boolean) {
    pages.rows.value = pages.rows.value.map((row) => (isMeant(row) ? { ...row, unreadCount: 0, isRead: 1 } : row))
  }

  function markAllRead() {
    zeroTotal()
    markRead(() => true)
  }

  function clearUnread() {
    const isCleared = async () => Number((await bizRideOrderMessageGetUnReadCount()).data) === 0
    const clearing = orDone(() => bizRideOrderMessageClearUnRead(), isCleared)
    return andReload(clearing.then(markAllRead), reload)
  }

  /** Loads all pages in sight again, since the removed conversation may have stood on any of them. */
  async function reloadShown() {
    loadTotal().catch(rethrowBug)
    await pages.reload()
  }

  const isThere = ({ batchNo }: Conversation) => pages.rows.value.some((row) => row.batchNo === batchNo)

  function remove(row: Conversation) {
    const { batchNo } = row
    async function isGone() {
      await pages.reload()
      return !isThere(row)
    }
    const drop = () => (pages.rows.value = pages.rows.value.filter((other) => other.batchNo !== batchNo))
    return andReload(orDone(() => bizRideOrderMessageDel(batchNo), isGone).then(drop), reloadShown)
  }

  function open({ batchNo, orderStatus }: Conversation) {
    markRead((row) => row.batchNo === batchNo)
    void navigateTo(pageUrl('/pagesPublic/pages/message/dialogue', { orderNo: batchNo, orderStatus }))
  }

  function forget() {
    polling.stop()
    pages.clear()
    zeroTotal()
  }

  return {
    pages,
    loading: { ...pages, retry: reload },
    rows,
    unReadChatNum,
    loadTotal,
    reload,
    clearUnread,
    remove,
    isThere,
    open,
    forget,
  }
}
