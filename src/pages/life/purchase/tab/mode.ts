import type { AppConfig } from '@/common/api/config'
import { LOG_PAGE } from '@/common/const/log'
import { settings, webAddress } from '@/common/settings'

/** The partner's web page that replaces the app's own list, if there is one. */
export function partnerPageOf(config: Pick<AppConfig, 'businessLifeAddress'> | null): string {
  const address = config?.businessLifeAddress ?? ''
  return /^https?:\/\//.test(address) ? webAddress(address) : ''
}

/** The code under which a visit is logged. Lunet is the only partner with a code. */
export function logPageOf(partnerPage: string): string | undefined {
  if (!partnerPage) return LOG_PAGE.LIFE_PAGE
  return settings.lunetOrigins.some((origin) => origin && partnerPage.includes(origin)) ? LOG_PAGE.LUNET_BUY : undefined
}
