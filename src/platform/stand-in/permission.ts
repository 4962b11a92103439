import { standIn, steer } from '../standIn'
import { ask, type Choice, inOtherApp, say } from './dialog'
import type { Permission, PermissionName } from './phone'

const wishes: Record<PermissionName, () => string> = {
  notification: () => say('Quvano 想向你發送通知', 'Quvano would like to send you notifications'),
  location: () => say('允許 Quvano 取得你的位置？', 'Allow Quvano to use your location?'),
  camera: () => say('允許 Quvano 使用相機？', 'Allow Quvano to use the camera?'),
  album: () => say('允許 Quvano 存取你的照片？', 'Allow Quvano to access your photos?'),
  contacts: () => say('允許 Quvano 讀取你的通訊錄？', 'Allow Quvano to read your contacts?'),
}

const names: Record<PermissionName, () => string> = {
  location: () => say('位置', 'Location'),
  notification: () => say('通知', 'Notifications'),
  camera: () => say('相機', 'Camera'),
  album: () => say('照片', 'Photos'),
  contacts: () => say('通訊錄', 'Contacts'),
}

async function question(name: PermissionName): Promise<Permission> {
  const { choice } = await ask({
    title: wishes[name](),
    choices: { allow: say('允許', 'Allow'), refuse: say('不允許', "Don't allow") },
  })
  return choice === 'allow' ? 'authorized' : 'denied'
}

const open = new Map<PermissionName, Promise<Permission>>()

/** Asks the system's question. Further calls while the question is open get the same answer. */
export function askPermission(name: PermissionName): Promise<Permission> {
  const answer = open.get(name) ?? question(name).finally(() => open.delete(name))
  open.set(name, answer)
  return answer
}

function settingsRows(): Record<PermissionName | 'back', Choice | string> {
  const { permissions } = standIn()
  const row = (name: PermissionName) => ({
    text: names[name](),
    note: permissions[name] === 'authorized' ? say('已開啟', 'On') : say('已關閉', 'Off'),
  })
  return {
    location: row('location'),
    notification: row('notification'),
    camera: row('camera'),
    album: row('album'),
    contacts: row('contacts'),
    back: say('返回 Quvano', 'Back to Quvano'),
  }
}

/** The app's page in the phone's settings: a tap on a row switches it. */
export const showSettings = (): Promise<void> =>
  inOtherApp(async () => {
    const { choice } = await ask({
      title: say('設定 › Quvano', 'Settings › Quvano'),
      choices: settingsRows(),
      cancel: 'back',
    })
    if (choice === 'back') return
    steer({ permissions: { [choice]: standIn().permissions[choice] === 'authorized' ? 'denied' : 'authorized' } })
    return showSettings()
  })
