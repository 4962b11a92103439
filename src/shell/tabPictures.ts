import { shellConfig } from './routes'

async function load(src: string) {
  // They are small, and would otherwise wait for all the large pictures of the home tab.
  const picture = Object.assign(new Image(), { fetchPriority: 'high', src })
  await picture.decode()
  return picture
}

/**
 * Loads the pictures of all tabs. On the next tab the bar shows other ones, which must be here when a finger taps. Keep
 * the pictures, or the browser may forget them.
 */
export const loadTabPictures = () =>
  Promise.all(
    shellConfig.tabBar.list.flatMap(({ iconPath, selectedIconPath }) => [iconPath, selectedIconPath]).map(load),
  )
