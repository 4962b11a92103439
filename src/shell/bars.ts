import { reactive } from 'vue'

/** The tabs, by their index, with news that wait to be read. */
export const redDots = reactive(new Set<number>())

export function setTabBarRedDot(index: number, isOn: boolean): void {
  if (isOn) redDots.add(index)
  else redDots.delete(index)
}
