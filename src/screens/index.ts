import { loadTexts } from '@/locale'

/** The program itself names the files of the taxi maps, so that they needn't wait for the list of all others. */
const taxiMaps = import.meta.glob('./pages/travel/{index,macao}.vue', { base: '../' })

/** The list that holds a screen's file. */
export async function screensWith(path: string) {
  if (`.${path}.vue` in taxiMaps) return taxiMaps
  const [{ screens }] = await Promise.all([import('./others'), loadTexts('titles')])
  return screens
}
