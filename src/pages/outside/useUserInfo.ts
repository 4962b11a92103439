import { nextTick, shallowRef } from 'vue'
import { outsideCheckAppCode } from '@/common/api/partner'
import { type UserInfo, getInfo } from '@/common/api/passenger'
import { useBack } from '@/common/sending/useBack'
import { useSending } from '@/common/sending/useSending'
import { alert } from '@/common/showing/toast'
import { storedUser } from '@/common/token'
import { useSignInFirst } from '@/features/account/useSignInFirst'
import { type H5BridgeReply, refusal } from '@/features/bridge/protocol'
import { onLoad, onShow, onUnload } from '@/shell/lifecycle'
import { useStore } from '@/store'

/** Hides the four digits before the last two. */
export const maskPhone = (phone = ''): string =>
  phone ? `${phone.slice(0, Math.max(0, phone.length - 6))}****${phone.slice(-2)}` : ''

const known = (user: UserInfo | undefined) => (user?.id ? user : undefined)

/**
 * Asks whether a partner's page may know the passenger. However the passenger leaves this page, the partner gets
 * exactly one answer. A guest signs in first.
 */
export function useUserInfo() {
  const store = useStore()
  const goBack = useBack()
  /** The partner's question, which a reload loses. */
  const question = store.webviewData as { appId: string; code: string } | null
  const userInfo = shallowRef(known(storedUser()))
  let permission: H5BridgeReply | undefined

  async function loadUser(): Promise<UserInfo | undefined> {
    userInfo.value ??= known((await getInfo()).data)
    return userInfo.value
  }

  /** Hands over the passenger's record. If it hasn't loaded, the next tap tries again. */
  const { isSending, send: permit } = useSending(async () => {
    const user = await loadUser()
    if (!user) return
    await outsideCheckAppCode(question!).catch((failure) => {
      alert(failure.msg)
      throw failure
    })
    const { id, name, phone, phoneAreaCode } = user
    permission = {
      code: 200,
      data: { userId: id, userName: name, userPhone: phone, userAreaCode: phoneAreaCode, action: 'getLogin' },
      msg: '',
    }
    await goBack()
  })

  onLoad(() => void (question || goBack()))
  // The back end may have answered while the passenger was reading one of the documents.
  onShow(() => permission && void nextTick(goBack))
  onUnload(() => store.updateThirdAction({ isChange: true, data: permission ?? refusal() }))

  // The request layer has reported the failure.
  const { signedIn } = useSignInFirst(() => loadUser().catch(() => {}))
  return { userInfo, isSending, permit: signedIn(permit) }
}
