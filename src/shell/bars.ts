import { reactive } from 'vue'

/** The indexes of the tabs that have unread news. */
export const redDots = reactive(new Set<number>())

export function setTabBarRedDot(index: number, isOn: boolean): void {
  if (isOn) redDots.add(index)
  else redDots.delete(index)
}
