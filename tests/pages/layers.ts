import { type Page, expect } from '@playwright/test'

/** A phone that lies on its side, and one half of a split screen. */
const LOW_WINDOWS = [
  { width: 640, height: 300 },
  { width: 412, height: 400 },
]

/** Runs in the page. Gives the controls of the uppermost layer that no finger can reach, however it scrolls. */
function unreachable(): string[] {
  const layers = [...document.querySelectorAll('[role="dialog"]:not([aria-hidden])')]
  const layer = layers.filter((one) => one.checkVisibility()).at(-1)
  if (!layer) return ['no layer is open']
  const middleOf = (element: Element) => {
    const { x, y, width, height } = element.getClientRects()[0]!
    return [x + width / 2, y + height / 2] as const
  }

  function isInReach(control: Element) {
    for (let box = control.parentElement!; layer!.contains(box); box = box.parentElement!) {
      const { overflow, touchAction } = getComputedStyle(box)
      if (!/auto|scroll/.test(overflow) || touchAction === 'none') continue
      const [[x, y], [middleX, middleY]] = [middleOf(control), middleOf(box)]
      box.scrollBy({ left: x - middleX, top: y - middleY, behavior: 'instant' })
    }
    const [x, y] = middleOf(control)
    // The other slides of a carousel come by themselves.
    const { left, right } = layer!.getBoundingClientRect()
    if (x < left || x > right) return true
    const hit = document.elementFromPoint(x, y)
    return hit && (control.contains(hit) || hit.closest('label')?.control === control)
  }

  // Some controls are there for the keyboard alone.
  const isForFingers = (control: Element) =>
    control.checkVisibility({ visibilityProperty: true }) && getComputedStyle(control).pointerEvents !== 'none'
  const controls = layer.querySelectorAll('a[href], button:not(:disabled), input, textarea, [role="spinbutton"]')
  return [...controls]
    .filter((control) => isForFingers(control) && !isInReach(control))
    .map((control) => `out of reach: ${control.outerHTML.slice(0, 160)}`)
}

/** Expects that a finger reaches each control of the open sheet or dialog, also in a low window. */
export async function expectInReach(page: Page): Promise<void> {
  const normal = page.viewportSize()!
  for (const window of LOW_WINDOWS) {
    await page.setViewportSize(window)
    await expect.poll(() => page.evaluate(unreachable), `${window.width} × ${window.height} px`).toEqual([])
  }
  await page.setViewportSize(normal)
}
