import type { Plugin, Rolldown } from 'vite'
import { LOCALES, toLocaleCode } from '../src/platform/locales.ts'

/** Runs in the page, before the program. If it guesses the language wrong, one small file is loaded in vain. */
function preload(toCode: typeof toLocaleCode, codes: typeof LOCALES, consent: string[]) {
  const stored = (key: string) => {
    try {
      return String(JSON.parse(localStorage.getItem(`quvano:${key}`) ?? '""'))
    } catch {
      return ''
    }
  }
  const code = toCode(stored('phone.locale') || navigator.language, codes)
  const texts = `${document.querySelector<HTMLMetaElement>('meta[name=texts]')!.content}${code}.start.json`
  for (const href of [texts, ...(stored('new_quva_agreement') ? [] : consent)]) {
    // Except in Safari, the app fetches a program before it imports it (`neighbours`).
    const program = /Apple/.test(navigator.vendor) ? 'script' : 'fetch'
    const as = { css: 'style', js: program }[href.split('.').pop()!] ?? 'fetch'
    // Safari hands a lost preload to every later request for that file. It forgets the loss when a script asks for the
    // file's data.
    const onerror = () => void fetch(href, { cache: 'only-if-cached', mode: 'same-origin' }).catch(() => {})
    const link = { rel: 'preload', as, crossOrigin: '', href, onerror }
    document.head.append(Object.assign(document.createElement('link'), link))
  }
}

/** A file with all that it imports, styles included, except for what the program brings anyway. */
function filesOf(bundle: Rolldown.OutputBundle, name: string): string[] {
  const chunk = bundle[name]
  if (chunk?.type !== 'chunk' || chunk.isEntry) return []
  return [
    `/${name}`,
    ...[...(chunk.viteMetadata?.importedCss ?? [])].map((style) => `/${style}`),
    ...chunk.imports.flatMap((file) => filesOf(bundle, file)),
  ]
}

/**
 * Loads the first screen's texts beside the program and not after it, and on the first run also the consent card. The
 * card's programs can't be imported here: they import the app, which would start before its styles.
 */
export function firstScreen(): Plugin {
  return {
    name: 'first-screen',
    transformIndexHtml(html, { bundle = {} }) {
      const card = Object.values(bundle).find(
        (file) => file.type === 'chunk' && file.facadeModuleId?.endsWith('/AgreementPopup.vue'),
      )
      if (!card) return html
      const files = [...new Set(filesOf(bundle, card.fileName))]
      // The script stands before the styles, since a script after them waits until they have come.
      return html.replace(
        '<script type="module"',
        () =>
          `<script>(${preload})(${toLocaleCode}, ${JSON.stringify(LOCALES)}, ${JSON.stringify(files)})</script>\n    <script type="module"`,
      )
    },
  }
}
