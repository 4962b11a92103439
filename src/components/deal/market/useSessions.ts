import { shallowRef } from 'vue'
import { type FlashSession, getSessionList } from '@/common/api/deals'
import { useOwed } from '@/common/use/useOwed'

export const isUnderway = ({ boothStatus }: FlashSession) => Number(boothStatus) === 1

/** The flash sales' sessions. At first the one under way is chosen, or else the first. */
export function useSessions() {
  const list = shallowRef<FlashSession[]>([])
  const chosen = shallowRef<FlashSession>()

  async function load() {
    list.value = (await getSessionList()).data ?? []
    chosen.value = list.value.find(isUnderway) ?? list.value[0]
  }

  useOwed([load])
  return { list, chosen }
}
