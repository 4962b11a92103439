import type { AppVersionUpdate } from '@/common/api/notice'
import { pageUrl } from '@/shell/address'

type Phone = { isAndroid: boolean; language: string; storeHost: string; now: number }

/**
 * The address that brings the new version: a package on Android, the app's page in the store elsewhere. Nothing if the
 * address is unusable.
 */
export function addressOfUpdate(
  { appUrl }: Pick<AppVersionUpdate, 'appUrl'>,
  { isAndroid, language, storeHost, now }: Phone,
): string {
  if (!appUrl) return ''
  if (isAndroid) return pageUrl(appUrl, { lang: language, timestamp: now })
  const [storeId] = /\d+/.exec(appUrl.slice(appUrl.lastIndexOf('/') + 1)) ?? []
  return storeId ? `itms-apps://${storeHost}/cn/app/id${storeId}?mt=8` : ''
}

export const isMandatory = ({ isMustUpdate }: AppVersionUpdate): boolean => Number(isMustUpdate) === 1
