import type { FlightInfo } from '@/common/api/taxi'
import { onAnswer } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'
import { BOOKING_PAGES } from '../bookingPages'

/** Lets the passenger choose the flight of a page's airport pick-up. */
export function useFlightChoice(onChosen: (flight: FlightInfo) => void) {
  onAnswer<{ flight: FlightInfo }>('flightUpdate', ({ flight }) => onChosen(flight))
  return () => navigateTo(BOOKING_PAGES.flight)
}
