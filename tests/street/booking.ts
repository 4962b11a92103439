import type { Errand } from './dayPlan'
import { type Place, places } from './plan'
import { type Control, PAGES, type Sight } from './sight'

const MAPS = [PAGES.map, PAGES.secondMap]

/** The wishes that the passenger has yet to enter before the taxi is called. */
export type Wishes = { needsDropOff: boolean; needsRider: boolean; typed?: Place }

/** The passenger's next tap, or the text that is typed next. */
export function nextMove(errand: Errand, sight: Sight, { needsDropOff, needsRider, typed }: Wishes) {
  const find = (name: RegExp): Control | undefined => sight.controls.findLast((control) => name.test(control.name))
  if (sight.isAway) return find(/^(allow|back)$/)
  if (sight.dialog !== undefined) return find(/^(確認|我已了解|關閉|取消)$/)
  if (sight.path === PAGES.search) {
    const { name } = sight.address.includes('aimType=start') ? typed! : errand.goal
    return sight.typed === name ? find(new RegExp(`^${name}`)) : name
  }
  if (typed) return find(/出發$|^更改上車地點|上車地點$/)
  if (MAPS.includes(sight.path)) {
    if (errand.isOnSecondMap && sight.path === PAGES.map) return find(/^電召的士$/)
    const tab = sight.controls.find(({ name }) => name === (errand.isLater ? '網上預約' : '立即用車'))
    return tab?.isChosen ? find(needsDropOff ? /^輸入目的地$/ : /^(立即用車|網上預約)$/) : tab
  }
  return find(/^請選擇用車時間$/) ?? (needsRider ? find(/^幫人叫車/) : undefined) ?? find(/^(馬上預約|確認呼叫)$/)
}

/** The words with which the app asks the passenger to look at a pick-up. */
const QUESTION = /(?:(未能確認您的位置)。如在|上車地點已改為)(.+?)(?:上車)?，請再確認/

/** The pick-up that the passenger is asked to look at. `isUnsure`: the app can't tell whether the passenger is there. */
export function questionIn(toast: string): { isUnsure: boolean; place?: Place } | undefined {
  const [question, unsure, name] = QUESTION.exec(toast) ?? []
  return question ? { isUnsure: Boolean(unsure), place: places.find((place) => place.name === name) } : undefined
}

/** Whether the map still looks for the passenger. */
export const isLocating = ({ controls }: Sight) => controls.some(({ name }) => name.startsWith('正在獲取上車地點'))
