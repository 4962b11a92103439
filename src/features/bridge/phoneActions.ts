/*
 * Carries out what an embedded page asks of the phone: scanning, saving a picture, dialling, and
 * telling about the device, its keyboard and its notifications. `phoneActions` maps the name of a
 * request to its handler, which gets the request and the means to answer it. Most results go back
 * through `reply`; a plain `scanCode` calls a function of the page instead. Parameters come from
 * foreign pages, so they are checked or turned into text before use.
 */
import { BUSINESS_MARKET_TYPE } from '@/common/const/life'
import { getCommonHeader } from '@/common/env'
import { checkNotificationPermission } from '@/features/messages/notification'
import { saveWebPicture } from '@/features/pictures/save'
import { measureKeyboard } from '@/platform/keyboard'
import { dial, dialable } from '@/platform/otherApps'
import { type CodeKind, scanCode as scan } from '@/platform/scanner'
import { getStorage } from '@/platform/storage'
import { navigateBack, navigateTo, pageUrl } from '@/shell/navigation'
import { isRecord, textOf } from './protocol'
import type { Actions, Asked } from './useBridge'

const KINDS: CodeKind[] = ['qrCode', 'barCode']

/** Opens the deal that a scanned code names, as a preview in which nothing can be bought. */
function openPreview(text: string) {
  let deal: unknown
  try {
    deal = JSON.parse(text)
  } catch {
    // A code may hold any text, so one that isn't JSON simply opens nothing.
    return
  }
  // JSON such as `12`, `null` or `[1]` parses without an error but has no fields to read.
  if (!isRecord(deal)) return
  // The cast is for the compiler only; the values themselves stay unchecked.
  const { id, marketType, flashId } = deal as Record<string, string | number | undefined>
  const isFlash = marketType === BUSINESS_MARKET_TYPE.flashSale
  return navigateTo(
    pageUrl('/pages/life/purchase/detail', {
      id,
      marketType,
      flashId: isFlash ? flashId : undefined,
      pageAction: 'preDetail',
    }),
  )
}

/** Scans a code for a page. If the scan fails or is given up, the page gets no answer. */
async function scanCode({ request, params, reply, call }: Asked) {
  // Keeps only known kinds: `['barCode', 'x']` becomes `['barCode']`. If none is left, `undefined`
  // is passed on instead of an empty list.
  const wanted = KINDS.filter((kind) => Array.isArray(params.scanType) && params.scanType.includes(kind))
  const scanned = await scan({
    scanType: wanted.length > 0 ? wanted : undefined,
    autoZoom: params.autoZoom === true,
  }).catch(() => null)
  if (!scanned) return
  // The mark may stand in the request itself or in its parameters. The app then opens the deal,
  // and the page gets no answer.
  if (request.type === 'preDetail' || params.type === 'preDetail') return openPreview(scanned.result)
  // Both actions share this handler but expect different results: `QVSScanCode` gets the whole
  // scan result as a reply, `scanCode` only the text, as the argument of the page's `getScanCode`.
  if (request.action === 'QVSScanCode') reply({ data: scanned })
  else call('getScanCode', scanned.result)
}

function deviceInfo({ reply }: Asked) {
  // Takes the header out under its own name, so that the page gets it only as `sourceType`.
  const { 'Source-Type': sourceType, ...device } = getCommonHeader()
  reply({ data: { ...device, sourceType, cid: getStorage('quvano_cid') ?? '' } })
}

async function callPhone({ params }: Asked) {
  const phone = dialable(textOf(params.phone))
  // Nothing is dialled if `dialable` leaves no number. A failed call is dropped silently, and the
  // page isn't told.
  if (phone) await dial(phone).catch(() => {})
}

/** The requests for which the web-view page uses the phone. */
export const phoneActions: Actions = {
  scanCode,
  QVSScanCode: scanCode,
  // Here the address stands beside `params`, not in it.
  download: ({ request }) => saveWebPicture(textOf(request.imgUrl)),
  QVSCloseWebView: () => navigateBack(),
  QVSKeyboardHeight: async ({ reply }) => reply({ data: { keyboardHeight: await measureKeyboard() } }),
  QVSDeviceInfo: deviceInfo,
  QVSNoticeInfo: async ({ reply }) =>
    reply({ data: { enabled: (await checkNotificationPermission()).notificationEnabled } }),
  quvanoCallPhone: callPhone,
  '*': ({ reply }) => reply({ code: 500, data: { action: 'QVSUndefined' }, msg: '暫未定義該方法' }),
}
