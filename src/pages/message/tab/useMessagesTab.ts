import { computed, ref, watch } from 'vue'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useNewest } from '@/common/loading/useNewest'
import { signInUrl } from '@/common/opening/openPages'
import { asFromHere } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { useConfirmedStep } from '@/common/sending/useConfirmedStep'
import { setTabBarRedDot } from '@/features/messages/redDot'
import { isChatOn } from '@/features/ride/contact'
import { onPullDownRefresh, onReachBottom, usePage } from '@/shell/lifecycle'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { useStore } from '@/store'
import { onNoticesRead } from '../refresh'
import { useConversations } from './useConversations'
import { useNews } from './useNews'

const [NEWS, CHAT] = [0, 1]

/** The chosen inner tab, and the data of the passenger. For a guest nothing is loaded. */
export function useMessagesTab() {
  const store = useStore()
  const page = usePage()
  const newest = useNewest()
  const news = useNews()
  const chat = useConversations()
  const hasChat = ref(false)
  const tabIndex = ref(NEWS)
  const isOnChat = computed(() => tabIndex.value === CHAT)
  const clearing = useConfirmedStep(() => (isOnChat.value ? chat.clearUnread() : news.clearUnread()))
  const deleting = useConfirmedStep(chat.remove, { isThere: chat.isThere })

  function initMessage() {
    if (store.isLogin) void (isOnChat.value ? chat : news).reload()
    else page.isRefreshing.value = false
  }

  function handleChangeTabs(index: number) {
    tabIndex.value = index
    initMessage()
  }

  async function readConfig() {
    const follow = asFromHere(async () => {
      if (!isOnChat.value) await chat.loadTotal()
      else if (!hasChat.value) handleChangeTabs(NEWS)
    })
    hasChat.value = isChatOn(await newest(store.getConfig()))
    await follow()
  }

  function arrive() {
    if (!store.isLogin) return
    readConfig().catch(rethrowBug)
    initMessage()
    // When the notices show, their own load sets the dot.
    if (isOnChat.value) void setTabBarRedDot()
  }

  function forgetPassenger() {
    newest.drop()
    news.forget()
    chat.forget()
    hasChat.value = clearing.isOpen.value = deleting.isOpen.value = false
    tabIndex.value = NEWS
  }

  const signIn = () => navigateTo(signInUrl())
  const clearMessage = () => (store.isLogin ? clearing.ask() : signIn())
  const messageJump = (type: number) =>
    store.isLogin ? navigateTo(pageUrl('/pages/message/messageList', { type })) : signIn()

  onNoticesRead(() => store.isLogin && news.reload())
  onShowOrChange(arrive)
  onPullDownRefresh(initMessage)
  onReachBottom(() => void (isOnChat.value && chat.pages.loadMore()))
  // Runs at once, since the next passenger may sign in during the same tick.
  watch(
    () => store.isLogin,
    (isLogin) => isLogin || forgetPassenger(),
    { flush: 'sync' },
  )

  return { news, chat, hasChat, tabIndex, isOnChat, clearing, deleting, handleChangeTabs, messageJump, clearMessage }
}
