import { reactive } from 'vue'
import { currentPage } from './navigation'

/** What the tab bar shows beside its icons, by the tab's index. */
export const tabMarks = reactive({ redDots: new Set<number>(), badges: new Map<number, string>() })

export function setTitle(title: string): void {
  currentPage().title.value = title
}

export function setTitleBarColor(color: { background?: string; front?: 'black' | 'white' }): void {
  Object.assign(currentPage().barColor, color)
}

export function setTabBarRedDot(index: number, isOn: boolean): void {
  if (isOn) tabMarks.redDots.add(index)
  else tabMarks.redDots.delete(index)
}

/** An empty text takes the badge away. */
export function setTabBarBadge(index: number, text: string): void {
  if (text) tabMarks.badges.set(index, text)
  else tabMarks.badges.delete(index)
}
