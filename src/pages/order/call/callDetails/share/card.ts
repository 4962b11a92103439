import { getBaseUrl } from '@/common/env'
import { settings } from '@/common/settings'
import { carColorText } from '@/features/ride/car'
import type { CallDetailsInfo } from '@/features/ride/link'
import type { RideInfo } from '@/features/ride/states'
import { t } from '@/locale'
import type { Card } from '@/platform/share'

const RELEASE_VERSION = 0

/**
 * The query of a shared link. Its readers outside the app expect plain JSON, so only characters that would end or
 * change the query are encoded.
 */
const queryOf = (record: CallDetailsInfo) => `info=${JSON.stringify(record).replace(/[%&#]/g, encodeURIComponent)}`

/** The WeChat card that opens a trip for a friend. `followed` names the order that the page follows now. */
export function tripCard(followed: CallDetailsInfo, { useTime, carNumber, liveryInfo }: RideInfo): Card {
  const query = queryOf({ ...followed, id: followed.liveryId, isShare: true, useTime })
  return {
    target: 'miniProgram',
    href: `${getBaseUrl('tolvik_doc_url')}/callDetails?${query}`,
    title: `${t('order.call_callDetails.map.taxiNumber')}【${carNumber ?? ''}】，${carColorText(liveryInfo)}`,
    summary: t('order.call_callDetails.map.checkTravel'),
    imageUrl: '/static/images/order/travelShare.png',
    miniProgram: {
      id: settings.miniProgramId,
      path: `/pagesOrder/pages/order/call/callDetails?${query}`,
      type: RELEASE_VERSION,
    },
  }
}
