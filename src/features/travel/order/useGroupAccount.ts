import { reactive, watch } from 'vue'
import type { AppConfig } from '@/common/api/config'
import { queryGroupUser } from '@/common/api/taxi'
import { t } from '@/locale'
import { onLoad } from '@/shell/lifecycle'
import { useStore } from '@/store'
import type { Look } from './looks'
import { type GroupAccount, checkGroup } from './orderChecks'

const nameOf = (order: number) => t(`travel.confirmCar_flight.${order === 1 ? 'group' : 'personal'}`)

/**
 * Whether a ride can go on a company's monthly account. Without an answer the ride is a personal one. `chosen` is the
 * value of `order` from before a reload, and then the one that the passenger was last asked to confirm.
 */
export function useGroupAccount(chosen: string | undefined, getConfig: () => Promise<AppConfig>) {
  const store = useStore()
  const group = reactive<GroupAccount>({ show: false, order: 0, enableGroupCall: 0, isRich: 0 })
  let isRead = false
  let reading: Promise<void> | undefined

  async function load() {
    const isGuest = !store.isLogin
    const { isEnableGroupCall } = await getConfig()
    // A guest may still sign in at the press, and the account is read then.
    if (isGuest) return
    if (isEnableGroupCall === '1') {
      const { code, data } = await queryGroupUser()
      if (code !== 200 || !data) return
      const { isGroupUser, enableGroupCall, isRich } = data
      const usual = isRich === 1 && enableGroupCall === 1 ? 1 : 0
      const order = isGroupUser === 1 && chosen ? Number(chosen === '1') : usual
      Object.assign(group, { show: isGroupUser === 1, order, enableGroupCall, isRich })
    }
    isRead = true
  }

  /** Asks for the account, also while an earlier question has no answer, since that may never come. */
  function read() {
    const mine = load()
      .catch(() => {})
      .finally(() => reading === mine && (reading = undefined))
    return (reading = mine)
  }

  /** A quick press waits for the account, and the ride never goes on one that the passenger hasn't seen. */
  function look(): Look {
    const seen = group.show ? group.order : Number(chosen === '1')
    return {
      // After a failure the account is loaded again only if the passenger has chosen it.
      news: isRead ? undefined : (reading ?? (seen === 1 ? read() : undefined)),
      judge() {
        if (group.order === seen) return checkGroup(group)
        chosen = String(group.order)
        if (!isRead) return { tip: 'booking.order.accountUnread' }
        return { tip: t('booking.order.accountChanged', { account: nameOf(group.order) }) }
      },
    }
  }

  onLoad(() => void read())
  watch(
    () => store.isLogin,
    (isLogin) => isLogin && read(),
  )
  return { group, look }
}
