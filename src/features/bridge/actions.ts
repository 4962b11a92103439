import { hasPage } from '@/common/opening/hasPage'
import { getAppLocation } from '@/common/phone/location'
import { alert } from '@/common/showing/toast'
import { storedUser } from '@/common/token'
import { navigateTo, reLaunch, redirectTo, switchTab } from '@/shell/navigation'
import { findRoute } from '@/shell/routes'
import type { H5BridgeRequest } from './protocol'
import type { Action, Actions, Asked } from './useBridge'

/** Whether a request has a parameter of the given kind. If not, a toast tells the page's developers. */
function requiredProps({ params }: H5BridgeRequest, name: string, type: 'string' | 'number'): boolean {
  const value = params?.[name]
  const isMissing = value === undefined || value === null || value === ''
  if (!params) alert('请传入参数')
  else if (isMissing) alert(`${name}为必填项`)
  else if (typeof value !== type) alert(`${name}为${type}类型`)
  else return true
  return false
}

const ways = {
  switchTab,
  reLaunch,
  redirectTo: (url: string, isFromOutside: boolean) => redirectTo(url, 1, isFromOutside),
  navigateTo,
}

/** Opens pages of the route table, and no others. */
const opener =
  (open: keyof typeof ways): Action =>
  ({ request: { url }, awaitAnswer, isFromOutside }) => {
    if (typeof url !== 'string' || !hasPage(url)) return
    const isTab = Boolean(findRoute(url)?.meta?.isTabBar)
    if (open === 'switchTab' && !isTab) return
    if (open === 'navigateTo' && !isTab) awaitAnswer(url)
    return ways[open](url, isFromOutside(url))
  }

const isSame = (one: unknown, other: unknown) => String(one) === String(other)

/** Tells an embedded page whether the passenger that it knows is the one who is signed in here. */
function checkLogin({ request, params, reply }: Asked) {
  if (!request.params) return
  const user = storedUser()
  const isHere =
    user &&
    isSame(user.id, params.userId) &&
    isSame(user.phone, params.userPhone) &&
    isSame(user.phoneAreaCode, params.userAreaCode)
  reply({ data: { checkResult: isHere ? 0 : 1 } })
}

export function getLogin({ request, goNextPage }: Asked) {
  if (requiredProps(request, 'appId', 'string') && requiredProps(request, 'code', 'string'))
    goNextPage('/pages/outside/userInfo')
}

function requestPayment({ request, params, goNextPage }: Asked) {
  if (requiredProps(request, 'url', 'string')) goNextPage(params.url as string)
}

async function userLocation({ params, reply }: Asked) {
  const type = params.type === 'gcj02' ? 'gcj02' : 'wgs84'
  const { code, data } = await getAppLocation(type)
  if (code !== 1) return reply({ code: 500 })
  reply({ data: { type, toType: type, latitude: data.latitude, longitude: data.longitude } })
}

/** The requests that every embedded page may make, in a tab or on a page of its own. */
export const commonActions: Actions = {
  switchTab: opener('switchTab'),
  reLaunch: opener('reLaunch'),
  redirectTo: opener('redirectTo'),
  navigateTo: opener('navigateTo'),
  checkLogin,
  getLogin,
  requestPayment,
  QVSUserLocation: userLocation,
}
