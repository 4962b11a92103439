import { isWeb } from '@/platform/host'
import { type PermissionName, permission } from '@/platform/permissions'
import { pushClientId } from '@/platform/push'
import { registerPush } from '@/platform/pushService'
import { signInProviders, signOutOf } from '@/platform/signIn'
import { systemInfo } from '@/platform/system'
import { keepTrying } from '@/shell/late'
import { storedUser } from '../token'

type Setting = `${PermissionName}Authorized`
const valueOf = (setting: Setting) => permission(setting.replace('Authorized', '') as PermissionName)

export function judgeAppPermission(setting: Setting, raw: true): ReturnType<typeof permission>
export function judgeAppPermission(setting: Setting, raw?: false): boolean
export function judgeAppPermission(setting: Setting, raw = false) {
  return raw ? valueOf(setting) : valueOf(setting) === 'authorized'
}

export const judgeAppPush = () => judgeAppPermission('notificationAuthorized')

let newestNumber = 0

/**
 * Tells the operator's push service the passenger's number, so that messages reach this phone. If the phone has no push
 * id yet, that happens as soon as it gets one, unless the passenger has signed out or has another number by then.
 */
export async function pushInfoToCloud(areaCode: string, phone: string): Promise<void> {
  // A browser never gets an id.
  if (isWeb) return
  const [mine, passenger] = [++newestNumber, storedUser()?.id]
  const isWanted = () => mine === newestNumber && storedUser()?.id === passenger
  const cid = await keepTrying(pushClientId, { isWanted })
  if (!cid || !isWanted()) return
  await registerPush({ cid, tagVersion: systemInfo().appVersion, aliasAreaCode: areaCode, aliasPhone: phone }).catch(
    () => {},
  )
}

/** Signs out of Apple or WeChat. Otherwise Apple would sign in the last account again without asking. */
export async function cancelAppleLogout(provider: 'apple' | 'weixin' = 'apple'): Promise<void> {
  const providers = await signInProviders()
  if (!providers.includes(provider)) throw new Error(`${provider} can't sign anybody in here`)
  await signOutOf(provider)
}
