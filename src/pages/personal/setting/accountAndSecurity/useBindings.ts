import { shallowRef } from 'vue'
import type { Id } from '@/common/api/call'
import {
  type OauthSource,
  sysCustomerOauthBind,
  sysCustomerOauthList,
  sysCustomerOauthUnbind,
} from '@/common/api/customer'
import { keepAsking } from '@/common/loading/keepAsking'
import { useNewest } from '@/common/loading/useNewest'
import { useRecord } from '@/common/loading/useRecord'
import { cancelAppleLogout } from '@/common/phone/device'
import { orDone } from '@/common/sending/orDone'
import { andReload } from '@/common/sending/reload'
import { useConfirmedStep } from '@/common/sending/useConfirmedStep'
import { useIndicator } from '@/common/sending/useIndicator'
import { useSending } from '@/common/sending/useSending'
import { success } from '@/common/showing/toast'
import { t } from '@/locale'
import { type SignInProvider, signInWith } from '@/platform/signIn'
import { systemInfo } from '@/platform/system'
import { onLoad, usePage } from '@/shell/lifecycle'

/** `name` is a text's key. `id` is the binding's id, if the account is bound. */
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

/** The WeChat and Apple accounts with which the passenger can sign in. */
export function useBindings() {
  const page = usePage()
  const newest = useNewest()
  const withIndicator = useIndicator()
  const offered = systemInfo().platform === 'ios' ? [WECHAT, APPLE] : [WECHAT]
  const clickItem = shallowRef(WECHAT)

  async function askAccounts(): Promise<Account[]> {
    const { data } = await sysCustomerOauthList()
    return offered.map((row) => ({ ...row, id: data?.find(({ source }) => source === row.backType)?.id }))
  }
  const accounts = useRecord(askAccounts)
  const { record } = accounts
  onLoad(accounts.load)

  /** After a step the true state has to be known, so this asks until there is an answer. */
  async function learnState() {
    record.value = (await newest(keepAsking(askAccounts, () => !page.isClosed))) ?? record.value
  }

  const { send: bind, isSending: isBinding } = useSending(async (code: string, source: OauthSource) => {
    async function hasCome() {
      await learnState()
      return Boolean(record.value?.some(({ backType, id }) => backType === source && id !== undefined))
    }
    const binding = () => orDone(() => sysCustomerOauthBind({ code, source }), hasCome)
    await withIndicator(() => andReload(binding(), learnState))
    success(t('mine.setting.bindSuccessful'))
  })

  /** The return from the other app frees the button, but not during the binding that follows. */
  const { send: handBindLogin, handOver } = useSending(async ({ loginType, backType }: Account): Promise<void> => {
    if (isBinding.value) return
    const identity = await handOver(signInWith(loginType).catch(() => null))
    const code = identity?.code ?? identity?.identityToken
    if (code) await bind(code, backType)
  })

  const isBound = ({ id }: Account) => Boolean(record.value?.some((row) => row.id === id))

  async function unbind(account: Account) {
    const { id, loginType } = account
    async function hasGone() {
      await learnState()
      return !isBound(account)
    }
    await andReload(
      orDone(() => sysCustomerOauthUnbind(id!), hasGone),
      learnState,
    )
    record.value = record.value?.map((row) => (row.id === id ? { ...row, id: undefined } : row))
    // The binding is removed already, so a failure on the phone doesn't matter.
    if (loginType === 'apple') await cancelAppleLogout().catch(() => {})
    success(t('mine.setting.unBindSuccessful'))
  }

  const unbinding = useConfirmedStep(unbind, { isThere: isBound })

  function handleBindOrUnbind(row: Account) {
    if (row.id === undefined) return handBindLogin(row)
    clickItem.value = row
    unbinding.ask(row)
  }

  return { accounts, clickItem, unbinding, handleBindOrUnbind }
}
