import { type PermissionName, permission } from '@/platform/permissions'
import { registerPush } from '@/platform/push'
import { signInProviders, signOutOf } from '@/platform/signIn'
import { systemInfo } from '@/platform/system'
import { getCid } from './pushId'

type Setting = `${PermissionName}Authorized`
const valueOf = (setting: Setting) => permission(setting.replace('Authorized', '') as PermissionName)

export function judgeAppPermission(setting: Setting, raw: true): ReturnType<typeof permission>
export function judgeAppPermission(setting: Setting, raw?: false): boolean
export function judgeAppPermission(setting: Setting, raw = false) {
  return raw ? valueOf(setting) : valueOf(setting) === 'authorized'
}

export const judgeAppPush = () => judgeAppPermission('notificationAuthorized')

/** Lets the operator's push service reach this phone by the passenger's number. */
export async function pushInfoToCloud(areaCode: string, phone: string): Promise<void> {
  const cid = await getCid()
  if (!cid) return
  await registerPush({ cid, tagVersion: systemInfo().appVersion, aliasAreaCode: areaCode, aliasPhone: phone }).catch(
    () => {},
  )
}

/** Without it Apple signs in the last account again, unasked. */
export async function cancelAppleLogout(provider: 'apple' | 'weixin' = 'apple'): Promise<void> {
  const providers = await signInProviders()
  if (!providers.includes(provider)) throw new Error(`${provider} can't sign anybody in here`)
  await signOutOf(provider)
}
