import { computed, ref, shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import {
  type OauthSource,
  sysCustomerOauthBind,
  sysCustomerOauthList,
  sysCustomerOauthUnbind,
} from '@/common/api/customer'
import { useNewest } from '@/common/use/useNewest'
import { useSending } from '@/common/use/useSending'
import { cancelAppleLogout } from '@/common/util/device'
import { keepAsking } from '@/common/util/keepAsking'
import { success } from '@/common/util/toast'
import { t } from '@/locale'
import { type SignInProvider, signInWith } from '@/platform/signIn'
import { systemInfo } from '@/platform/system'
import { onLoad, usePage } from '@/shell/lifecycle'

/** `name` is a text's key; `id` is the binding's, while there is one. */
type Account = { name: string; backType: OauthSource; loginType: SignInProvider; icon: string; id?: Id }

const WECHAT: Account = {
  name: 'mine.setting.thirdAccount.weixin',
  backType: 'wechat',
  loginType: 'weixin',
  icon: '/static/images/login/login_wechat.svg',
}
const APPLE: Account = {
  name: 'mine.setting.thirdAccount.apple',
  backType: 'apple',
  loginType: 'apple',
  icon: '/static/images/login/login_apple.svg',
}

/** The other accounts with which a passenger can sign in. */
export function useBindings() {
  const page = usePage()
  const newest = useNewest()
  const offered = systemInfo().platform === 'ios' ? [WECHAT, APPLE] : [WECHAT]
  /** Nothing until the back end has told them. */
  const bindings = shallowRef<{ id: Id; source: OauthSource }[]>()
  const accountList = computed(() =>
    offered.map((row) => ({ ...row, id: bindings.value?.find(({ source }) => source === row.backType)?.id })),
  )
  const clickItem = shallowRef(WECHAT)
  const isShowUnbind = ref(false)

  async function getOauthList() {
    const answer = await newest(keepAsking(sysCustomerOauthList, () => !page.isClosed))
    bindings.value = Array.isArray(answer?.data) ? answer.data : (bindings.value ?? [])
  }
  onLoad(getOauthList)

  const { send: bind, isSending: isBinding } = useSending(async (code: string, source: OauthSource) => {
    await sysCustomerOauthBind({ code, source })
    success(t('mine.setting.bindSuccessful'))
    void getOauthList()
  })

  /** The way back from the other app frees this step, but not the binding that follows it. */
  const { send: handBindLogin, handOver } = useSending(async ({ loginType, backType }: Account): Promise<void> => {
    if (isBinding.value) return
    const identity = await handOver(signInWith(loginType).catch(() => null))
    const code = identity?.code ?? identity?.identityToken
    if (code) await bind(code, backType)
  })

  const { send: handleUnBindLogin } = useSending(async () => {
    const { id, loginType } = clickItem.value
    await sysCustomerOauthUnbind(id!)
    // The binding is gone whatever the phone says.
    if (loginType === 'apple') await cancelAppleLogout().catch(() => {})
    success(t('mine.setting.unBindSuccessful'))
    isShowUnbind.value = false
    bindings.value = bindings.value?.filter((binding) => binding.id !== id)
    void getOauthList()
  })

  function handleBindOrUnbind(row: Account) {
    if (row.id === undefined) return handBindLogin(row)
    clickItem.value = row
    isShowUnbind.value = true
  }

  const isKnown = computed(() => bindings.value !== undefined)
  return { accountList, isKnown, clickItem, isShowUnbind, handleBindOrUnbind, handleUnBindLogin }
}
