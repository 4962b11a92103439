import { getForbiddenArea, queryEmptyVehicleList } from '@/common/api/taxi'
import { inTime } from '@/common/use/inTime'
import { remembering } from '@/common/util/remembering'
import { alert } from '@/common/util/toast'
import { t } from '@/locale'
import { describeArea, pointInPolygon } from '../map/areas'
import { scopeTip, taxisAt } from '../order/call'
import type { Refusal } from '../order/orderChecks'
import type { SiteResult } from '../records'

/** A question that fails stops nobody. */
const answerTo = <Answer>(ask: () => Promise<Answer>) => inTime(ask, { isQuiet: true }).catch(() => null)

/** The pick-up lies outside the service. */
export async function whyUnserved(site: SiteResult): Promise<Refusal | undefined> {
  const answer = await answerTo(() => queryEmptyVehicleList(taxisAt(site)))
  if (answer?.data && !answer.data.scope) return { tell: scopeTip('start') }
}

const forbiddenAreas = remembering(getForbiddenArea)

/** No taxi may stop at the pick-up. */
export async function whyForbidden({ adCode, location }: SiteResult): Promise<Refusal | undefined> {
  const answer = await answerTo(() => forbiddenAreas(adCode))
  const [lng, lat] = [Number(location.lng), Number(location.lat)]
  const area = answer?.data?.findLast(({ lngLatPairs }) => pointInPolygon(lng, lat, lngLatPairs))
  if (area) return { tell: describeArea(area) || 'travel.travel.carNumTop' }
}

/** All questions are out at the same time: who presses the button waits as long as for one. */
export const firstRefusal = async (...answers: Promise<Refusal | undefined>[]) =>
  (await Promise.all(answers)).find(Boolean)

/** Tells at once why no taxi comes to a pick-up that was chosen on a booking page, and again at the press. */
export function usePickupCheck(why: (site: SiteResult) => Promise<Refusal | undefined>) {
  let newest: Promise<Refusal | undefined> | undefined

  async function checkPickup(site: SiteResult) {
    const mine = (newest = why(site))
    const refusal = await mine
    if (mine === newest && refusal?.tell) alert(t(refusal.tell))
  }

  return { checkPickup, refusalOfPickup: async () => newest }
}
