import { onShow, usePage } from '@/shell/lifecycle'
import { type ChosenPlace, openPoints, openSearch, takeCommitPoint } from '../handOver'
import type { Aim, Booking, NearbyPoint } from '../records'

type Needs = {
  /** The page's ride as it is now. */
  booking: () => Booking
  /** The point of a pick-up-limit area at which the pick-up stands, if the page knows the areas. */
  point?: () => NearbyPoint | null
  /** Called with the new place, whether it was typed or chosen on the map. */
  onChosen: (place: ChosenPlace) => void
}

/**
 * Lets the passenger change a place of a booking page's ride.
 *
 *     const goSelectPoint = usePlaceChoice({ booking: () => booking.value, onChosen: ({ aim, site }) => … })
 */
export function usePlaceChoice({ booking, point, onChosen }: Needs) {
  const page = usePage()
  const take = ({ aim, site }: ChosenPlace) => onChosen({ aim, site: { ...site, chosenAt: Date.now() } })

  onShow(() => {
    const chosen = takeCommitPoint()
    if (chosen) take(chosen)
  })

  return (aim: Aim) => {
    if (aim === 'start' && point?.()) return openPoints(page, booking())
    return openSearch(page, aim, booking(), (site) => take({ aim, site }))
  }
}
