import { readFileSync, readdirSync } from 'node:fs'
import { type Page, expect } from '@playwright/test'

const FOLDER = 'dist/assets'

/** Runs in the page. Gives the rules that select parts of it, though it hasn't loaded their style sheets. */
function foreignRules(sheets: { name: string; text: string }[]): string[] {
  const loaded = [...document.styleSheets].map(({ href }) => href?.split('/').at(-1))
  /** Also those inside `@media` and the like. */
  function rulesOf(part: CSSStyleSheet | CSSRule): CSSStyleRule[] {
    if (part instanceof CSSStyleRule) return [part]
    return 'cssRules' in part ? [...(part.cssRules as CSSRuleList)].flatMap((rule) => rulesOf(rule)) : []
  }
  /** A rule for `::before` counts where it would draw one. */
  const selectsHere = ({ selectorText }: CSSStyleRule) =>
    document.body.querySelector(selectorText.replace(/::[\w-]+/g, ':is(*)'))

  return sheets.flatMap(({ name, text }) => {
    if (loaded.includes(name)) return []
    const sheet = new CSSStyleSheet()
    sheet.replaceSync(text)
    return rulesOf(sheet)
      .filter(selectsHere)
      .map(({ cssText }) => `${name}: ${cssText}`)
  })
}

/**
 * Expects that the page looks the same whatever was open before. Style sheets stay once they are loaded, so none may
 * select anything on a page that doesn't load it.
 */
export async function expectOwnStyles(page: Page): Promise<void> {
  // A running server may have another build.
  if (process.env.APP_URL) return
  const names = readdirSync(FOLDER).filter((name) => name.endsWith('.css'))
  const sheets = names.map((name) => ({ name, text: readFileSync(`${FOLDER}/${name}`, 'utf8') }))
  expect(await page.evaluate(foreignRules, sheets), 'rules of other pages that select parts of this one').toEqual([])
}
