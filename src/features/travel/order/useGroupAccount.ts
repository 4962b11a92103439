import { reactive, watch } from 'vue'
import type { AppConfig } from '@/common/api/config'
import { queryGroupUser } from '@/common/api/taxi'
import { remembering } from '@/common/loading/remembering'
import { upToDate } from '@/common/loading/upToDate'
import { asFromHere } from '@/common/request'
import { storedToken } from '@/common/token'
import { t } from '@/locale'
import { onLoad } from '@/shell/lifecycle'
import { useStore } from '@/store'
import type { Look } from './looks'
import { type GroupAccount, checkGroup } from './orderChecks'

const nameOf = (order: number) => t(`travel.confirmCar_flight.${order === 1 ? 'group' : 'personal'}`)

const NO_ACCOUNT = { isGroupUser: 0, enableGroupCall: 0, isRich: 0 }

/**
 * Whether a ride can go on a company's monthly account. Without an answer the ride is a personal one. `chosen` is the
 * value of `order` from before a reload, and then the one that the passenger was last asked to confirm.
 */
export function useGroupAccount(chosen: string | undefined, getConfig: () => Promise<AppConfig>) {
  const store = useStore()
  const group = reactive<GroupAccount>({ show: false, order: 0, enableGroupCall: 0, isRich: 0 })
  const askConfig = remembering(getConfig)
  let isRead = false
  const { ask, news } = upToDate(load)

  async function load(): Promise<void> {
    const token = storedToken()
    const askAccount = asFromHere(queryGroupUser)
    const { isEnableGroupCall } = await askConfig()
    // A guest may still sign in at the press, and the account is read then.
    if (!token) return
    const answer = isEnableGroupCall === '1' ? await askAccount() : undefined
    if (token !== storedToken()) return load()
    // The first answer counts, since the passenger may have chosen by then.
    if (isRead) return
    isRead = true
    const { isGroupUser, enableGroupCall, isRich } = (answer?.code === 200 && answer.data) || NO_ACCOUNT
    const usual = isRich === 1 && enableGroupCall === 1 ? 1 : 0
    const order = isGroupUser === 1 && chosen ? Number(chosen === '1') : usual
    Object.assign(group, { show: isGroupUser === 1, order, enableGroupCall, isRich })
  }

  /** A quick press waits for the account, and the ride never goes on one that the passenger hasn't seen. */
  function look(): Look {
    const seen = group.show ? group.order : Number(chosen === '1')
    return {
      news: isRead ? undefined : news(),
      judge() {
        if (group.order === seen) return checkGroup(group)
        chosen = String(group.order)
        if (!isRead) return { tip: 'booking.order.accountUnread' }
        return { tip: t('booking.order.accountChanged', { account: nameOf(group.order) }) }
      },
    }
  }

  onLoad(() => void ask())
  watch(
    () => store.isLogin,
    (isLogin) => {
      isRead = false
      if (isLogin) void ask()
    },
  )
  return { group, look }
}
