import type { MiniProgram } from '../otherApps'
import { openAppSettings } from '../phoneSettings'
import { standIn } from '../standIn'
import { knownApps, systemSchemes } from './apps'
import { ask, inOtherApp, say } from './dialog'

function appFor(url: string) {
  const address = url.toLowerCase()
  return knownApps.find(({ name, androidName, schemes }) => {
    const isMeant = androidName === url || schemes.some((scheme) => address.startsWith(scheme.toLowerCase()))
    return isMeant && standIn().apps.includes(name)
  })
}

/** `url` may also be the name of an Android package. */
export const canOpen = (url: string): boolean => systemSchemes.test(url) || appFor(url) !== undefined

function readable(url: string): string {
  try {
    return decodeURI(url)
  } catch {
    return url
  }
}

async function showOtherApp(title: string, url: string): Promise<void> {
  const back = say('返回 Quvano', 'Back to Quvano')
  const isWebPage = /^https?:/i.test(url)
  const choices = isWebPage ? { open: say('在新分頁開啟', 'Open in a new tab'), back } : { back }
  const { choice } = await ask({ title, text: readable(url), choices, cancel: 'back' })
  if (choice === 'open') window.open(url, '_blank', 'noopener')
}

/** Shows which app would open the address, until the person comes back from it. Gives false if no app does. */
export async function openAddress(url: string): Promise<boolean> {
  if (url.startsWith('app-settings:')) return openAppSettings()
  if (!canOpen(url)) return false
  const title = appFor(url)?.title ?? (/^https?:/i.test(url) ? say('瀏覽器', 'Browser') : say('手機', 'Phone'))
  void inOtherApp(() => showOtherApp(title, url))
  return true
}

export async function openMiniProgram({ id, path }: MiniProgram): Promise<void> {
  if (!canOpen('weixin:')) throw new Error("WeChat isn't installed")
  void inOtherApp(() => showOtherApp(say('微信小程序', 'WeChat mini program'), `${id}\n${path}`))
}
