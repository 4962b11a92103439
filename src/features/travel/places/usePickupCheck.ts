import { getForbiddenArea, getOnLimitArea, getRecommendPickUpPoint, queryEmptyVehicleList } from '@/common/api/taxi'
import { inTime } from '@/common/loading/inTime'
import { remembering } from '@/common/loading/remembering'
import { upToDate } from '@/common/loading/upToDate'
import { useNewest } from '@/common/loading/useNewest'
import { inBackground } from '@/common/request'
import { alert } from '@/common/showing/toast'
import { t } from '@/locale'
import { describeArea, getAllPickupPointsInArea, movedTo, pointInPolygon } from '../map/areas'
import { scopeTip, taxisAt } from '../order/call'
import type { Refusal } from '../order/orderChecks'
import type { SiteResult } from '../records'

/** Asks for the areas or their points. A failure stops nobody. */
const answerTo = <Answer>(ask: () => Promise<Answer>) =>
  inBackground(new AbortController().signal, upToDate(ask).news).catch(() => null)

/** The refusal for a pick-up outside the service area. */
export async function whyUnserved(site: SiteResult): Promise<Refusal | undefined> {
  const answer = await inTime(() => queryEmptyVehicleList(taxisAt(site)), { isQuiet: true }).catch(() => null)
  if (answer?.data && !answer.data.scope) return { tell: scopeTip('start') }
}

const forbiddenAreas = remembering(getForbiddenArea)

/** The refusal for a pick-up where no taxi may stop. */
export async function whyForbidden({ adCode, location }: SiteResult): Promise<Refusal | undefined> {
  const answer = await answerTo(() => forbiddenAreas(adCode))
  const [lng, lat] = [Number(location.lng), Number(location.lat)]
  const area = answer?.data?.findLast(({ lngLatPairs }) => pointInPolygon(lng, lat, lngLatPairs))
  if (area) return { tell: describeArea(area) || 'travel.travel.carNumTop' }
}

/** The first refusal. All questions are asked at the same time, so that the passenger waits no longer than for one. */
export const firstRefusal = async (...answers: Promise<Refusal | undefined>[]) =>
  (await Promise.all(answers)).find(Boolean)

const limitAreas = remembering(getOnLimitArea)
const pickupPoints = remembering(getRecommendPickUpPoint)

/**
 * The pick-up where a taxi can stop. In a pick-up-limit area that is the nearest of its points, in place of a typed
 * address.
 */
export async function permittedPickup(site: SiteResult): Promise<SiteResult> {
  const { adCode, location, scope } = site
  const [lng, lat] = [Number(location.lng), Number(location.lat)]
  const areas = scope ? (await answerTo(() => limitAreas(adCode)))?.data : null
  const area = areas?.find(({ lngLatPairs }) => pointInPolygon(lng, lat, lngLatPairs))
  if (!area) return site
  const query = { adminCode: adCode, isLinkArea: 1, areaId: area.id, businessCode: 'VIDIV_EROD' } as const
  const points = (await answerTo(() => pickupPoints(query)))?.data ?? []
  const [nearest] = getAllPickupPointsInArea(lng, lat, points, area.lngLatPairs)
  const stands = !nearest || (Number(nearest.gcjLongitude) === lng && Number(nearest.gcjLatitude) === lat)
  return stands ? site : movedTo(nearest, site)
}

/** Says at once why no taxi comes to a pick-up that was chosen on a booking page. The call button checks it again. */
export function usePickupCheck(why: (site: SiteResult) => Promise<Refusal | undefined>) {
  const newest = useNewest()
  return async (site: SiteResult) => {
    const refusal = await newest(why(site))
    if (refusal?.tell) alert(t(refusal.tell))
  }
}
