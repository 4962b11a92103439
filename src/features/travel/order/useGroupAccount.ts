import { reactive } from 'vue'
import type { AppConfig } from '@/common/api/config'
import { queryGroupUser } from '@/common/api/taxi'
import { useStore } from '@/store'
import type { GroupAccount } from './orderChecks'

/** Whether a ride can go on a company's monthly account. Without an answer it is a personal one. `chosen` is `order` before a reload. */
export function useGroupAccount(chosen?: string) {
  const store = useStore()
  const group = reactive<GroupAccount>({ show: false, order: 0, enableGroupCall: 0, isRich: 0 })

  /** Once, when the page has its fresh configuration. */
  async function loadGroup({ isEnableGroupCall }: Pick<AppConfig, 'isEnableGroupCall'>) {
    if (!store.isLogin || isEnableGroupCall !== '1') return
    const answer = await queryGroupUser().catch(() => null)
    if (answer?.code !== 200 || !answer.data) return
    const { isGroupUser, enableGroupCall, isRich } = answer.data
    const usual = isRich === 1 && enableGroupCall === 1 ? 1 : 0
    const order = isGroupUser === 1 && chosen ? Number(chosen === '1') : usual
    Object.assign(group, { show: isGroupUser === 1, order, enableGroupCall, isRich })
  }

  return { group, loadGroup }
}
