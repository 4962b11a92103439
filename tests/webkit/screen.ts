import { type WebDriver, type WebElement, error } from 'selenium-webdriver'

/** Milliseconds, enough for a busy machine. */
const PATIENCE = 60_000

/** Runs in the page. Finds the first visible element with this name, once it has come to rest. */
async function atRest(selector: string, name: string) {
  const phone = [...document.querySelectorAll('stand-in-phone')].map((host) => host.shadowRoot!)
  const isNamed = (element: Element) =>
    [element.textContent, element.ariaLabel, element.getAttribute('placeholder')].some((text) =>
      new RegExp(name).test(text?.trim() ?? ''),
    )
  const find = () =>
    [...phone, document]
      .flatMap((root) => [...root.querySelectorAll(selector)])
      .find((element) => element.checkVisibility() && isNamed(element))
  const place = (element?: Element) => JSON.stringify(element?.getBoundingClientRect())

  const element = find()
  const before = place(element)
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))
  return element === find() && before === place(element) ? element : null
}

type Name = string | RegExp

const patternOf = (name: Name) => (typeof name === 'string' ? `^${name.replace(/[.?()]/g, '\\$&')}$` : name.source)

/** Finds nothing in a document that is being left. */
const look = (driver: WebDriver, selector: string, name: Name) =>
  driver.executeScript<WebElement | null>(atRest, selector, patternOf(name)).catch((fault) => {
    if (fault instanceof error.NoSuchFrameError) return null
    throw fault
  })

/** Waits for an element by its selector, and by its whole name or a part of it. */
export const find = (driver: WebDriver, selector: string, name: Name = /^/): Promise<WebElement> =>
  driver.wait(() => look(driver, selector, name) as Promise<WebElement>, PATIENCE, `There is no ${selector} ${name}`)

/** Runs in the page. */
function noteTap(element: Element) {
  Object.assign(window, { isTapped: false })
  element.addEventListener('click', () => Object.assign(window, { isTapped: true }), { capture: true, once: true })
}

/** Errors that mean that something covers the element, or that it was just drawn anew. */
const ISNT_FREE = [
  error.ElementClickInterceptedError,
  error.ElementNotInteractableError,
  error.StaleElementReferenceError,
]

/** Taps, and tells whether the tap has reached the element: something may cover it in that very moment. */
async function reach(driver: WebDriver, element: WebElement): Promise<boolean> {
  try {
    await driver.executeScript(noteTap, element)
    await element.click()
    return await driver.executeScript<boolean>('return isTapped')
  } catch (fault) {
    if (ISNT_FREE.some((kind) => fault instanceof kind)) return false
    throw fault
  }
}

/** Taps as a person would, and first closes whatever has come over the element. */
export async function tap(driver: WebDriver, selector: string, name?: Name): Promise<void> {
  const isTapped = async () => {
    if (await reach(driver, await find(driver, selector, name))) return true
    const close = await look(driver, 'button', 'Close')
    if (close) await reach(driver, close)
  }
  await driver.wait(isTapped, PATIENCE, `Something lies over ${selector} ${name}`)
}
