/*
 * Checks how the app copes with its asset files when some break off midway, and that it doesn't
 * ask for a program twice. The network fixture stands between browser and app: it breaks off the
 * chosen files and records each asset request.
 */
import { expect, test } from './browser'
import { signIn } from './passenger'
import { find, tap } from './screen'

/** The kinds of files that get lost. Files that the start page itself names come again only with a reload. */
const KINDS = {
  text: /\/assets\/.*\.json$/,
  style: /\/assets\/(?!index-).*\.css$/,
  program: /\/assets\/(?!index-).*\.js$/,
}

for (const [kind, files] of Object.entries(KINDS))
  test(`a ${kind} that is lost once comes, at the first start and on the way to a page`, async ({
    driver,
    network,
    request,
  }) => {
    await signIn({ driver, network, request })
    const lost = network.loseOnce(files)
    await driver.get(network.address)
    await tap(driver, 'button', 'Agree and start using')
    expect(lost).not.toEqual([])

    await tap(driver, 'nav button', 'Me')
    await find(driver, 'button', 'Settings')
    // This empties the same list that `lost` refers to, so the last check counts only files lost
    // from here on.
    network.loseOnce(files)
    await tap(driver, 'button', 'Settings')
    await find(driver, '.settings-sign-out')
    expect(lost).not.toEqual([])
  })

test('in a window that keeps no files, each program is loaded once', async ({ driver, network, request }) => {
  await signIn({ driver, network, request })
  await driver.get(network.address)
  await tap(driver, 'button', 'Agree and start using')
  await tap(driver, 'nav button', 'Me')
  await tap(driver, 'button', 'Settings')
  await find(driver, '.settings-sign-out')
  const programs = network.files.filter((file) => file.endsWith('.js'))
  // Keeps each repeated request: for a.js, b.js, a.js the last has place 2 but first index 0, so
  // it is listed.
  expect(programs.filter((file, place) => programs.indexOf(file) < place)).toEqual([])
})
