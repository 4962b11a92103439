import { loadTexts } from '@/locale'
import { homePath } from '@/shell/routes'

const TAXI_MAPS = [homePath, '/pages/travel/macao']

/** The list in which a screen's file stands. The taxi maps have a short one, so that no new screen makes them slower. */
export async function screensWith(path: string) {
  if (TAXI_MAPS.includes(path)) return (await import('./taxiMaps')).screens
  const [{ screens }] = await Promise.all([import('./others'), loadTexts('titles')])
  return screens
}
