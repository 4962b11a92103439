import { loadTexts } from '@/locale'
import { homePath } from '@/shell/routes'

const TAXI_MAPS = [homePath, '/pages/travel/macao']

/**
 * The list that holds a screen's file. The taxi maps have a short list of their own, so that a new screen doesn't make
 * them slower.
 */
export async function screensWith(path: string) {
  if (TAXI_MAPS.includes(path)) return (await import('./taxiMaps')).screens
  const [{ screens }] = await Promise.all([import('./others'), loadTexts('titles')])
  return screens
}
