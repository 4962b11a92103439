import { useStore } from '@/store'

const BLUE = 1

/** The picture of a taxi on the map: the operator's one for its colour, or the app's own. */
export function carPicture(color: unknown): string {
  const { blueIcon, redIcon } = useStore().carIcon
  if (Number(color) === BLUE) return blueIcon || '/static/images/map/blueCar.png'
  return redIcon || '/static/images/map/redCar.png'
}
