import { computed, ref } from 'vue'
import type { AppConfig } from '@/common/api/config'
import { clockText } from '@/common/time/countdown'
import { deadlineOf } from '@/common/time/date'
import { useCountdown } from '@/common/time/useCountdown'
import { useStore } from '@/store'

export type CloseTimeKey = Extract<keyof AppConfig, `${string}CloseTime`>

/** The time during which an order can be paid. */
export function useClosing() {
  const store = useStore()
  const deadline = ref<number>()
  const { left, start } = useCountdown(() => deadline.value ?? 0)

  /** "11:59", or "65:00" for 65 minutes. Empty until the deadline is known. */
  const countdown = computed(() => (deadline.value === undefined ? '' : clockText(left.value.totalSeconds)))
  const isOver = computed(() => countdown.value === '00:00')

  function closeAt(moment: number) {
    deadline.value = moment
    start()
  }

  /** Sets the deadline: a server's time and the minutes that the operator has set, or else the usual ones. */
  async function closeAfter(time: string, key: CloseTimeKey, usualMinutes: number) {
    const config = await store.getConfig().catch(() => null)
    closeAt(deadlineOf(time, Number(config?.[key]) || usualMinutes))
  }

  return { countdown, isOver, closeAt, closeAfter }
}
