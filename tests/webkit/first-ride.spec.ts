/*
 * Plays one passenger's ride through the app: terms, sign-in with a picture puzzle and a code,
 * order, payment and rating. The driver works the screen, while requests to the sandbox move the
 * ride on. Each step starts from the screen that the last one left, so their order matters.
 */
import { Origin, type WebDriver, type WebElement } from 'selenium-webdriver'
import { smsCode } from '../passenger'
import { pressButton, setSwitch } from '../sandbox'
import { test } from './browser'
import { find, tap } from './screen'

/** Drags the puzzle's piece by so many pixels of its picture. */
async function dragPiece(driver: WebDriver, gap: number) {
  const handle = await find(driver, '.swipe-track-handle')
  const picture = await find(driver, '.picture-verificat-ground')
  // The gap counts pixels of the picture file, but the pointer moves by pixels of the page. A file
  // 300 wide that is shown 150 wide gives 0.5, so a gap of 80 becomes a move of 40.
  const scale = await driver.executeScript<number>(
    (image: HTMLImageElement) => image.width / image.naturalWidth,
    picture,
  )
  const way = { origin: Origin.POINTER, x: Math.round(gap * scale), y: 0 }
  await driver.actions().move({ origin: handle }).press().move(way).release().perform()
}

test('the first ride, from the terms to the rating, with a reload on its way', async ({ driver, network, request }) => {
  const sandbox = { request }
  const type = async (field: WebElement, text: string) => field.sendKeys(text)
  const nextStep = () => pressButton(sandbox, 'ride.next')
  await setSwitch(sandbox, 'ride.pace', 'only step by step')

  await driver.get(network.address)
  await tap(driver, 'button', 'Agree and start using')
  await tap(driver, 'dialog button', 'Allow')

  await tap(driver, 'nav button', 'Me')
  await tap(driver, 'button', 'Login/Register')
  await type(await find(driver, 'input', 'Please enter phone number'), '66881234')
  await tap(driver, '[role=checkbox]')
  await tap(driver, 'button', 'Next')
  // The path holds the number typed above with 00853 before it, so the two must change together.
  const { data: gap } = await (await request.get('/sandbox/gap/0085366881234')).json()
  await dragPiece(driver, gap)
  // The field is awaited first, so the code is read only once the app asks for it.
  await type(await find(driver, 'input', /verification code/), await smsCode(sandbox))

  await tap(driver, 'nav button', 'Home')
  await tap(driver, 'button', 'Where to?')
  await type(await find(driver, 'input[type=search]'), 'Tower')
  await tap(driver, '.site-item', /Macau Tower/)
  await tap(driver, 'button', 'Call Now')
  await find(driver, '[role=timer]', /Be looking for/)
  await nextStep()
  await find(driver, '.page-body', /Driver is on the way/)
  // No step is pressed around the reload, so the new document must find its way back to the same
  // state.
  await driver.navigate().refresh()
  await find(driver, '.page-body', /Driver is on the way/)
  await nextStep()
  await nextStep()
  await nextStep()
  await find(driver, '.page-body', /To destination/)
  await nextStep()

  await tap(driver, 'button', /^Pay/)
  await tap(driver, 'button', 'Confirm Payment')
  await tap(driver, 'dialog button', 'Pay')
  await tap(driver, 'button', 'Back')
  await tap(driver, 'button', 'Very Satisfied')
  await tap(driver, 'button', 'Anonymous Comment')
  await find(driver, 'button', 'View Reviews')
})
