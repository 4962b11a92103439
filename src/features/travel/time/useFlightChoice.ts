import type { FlightInfo } from '@/common/api/taxi'
import { onShow } from '@/shell/lifecycle'
import { openFlightLookup, takeChosenFlight } from '../handOver'

/** Lets the passenger choose the flight of a page's airport pick-up. */
export function useFlightChoice(onChosen: (flight: FlightInfo) => void) {
  onShow(() => {
    const flight = takeChosenFlight()
    if (flight) onChosen(flight)
  })
  return () => openFlightLookup(onChosen)
}
