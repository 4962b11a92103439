import type { Plugin, Rolldown } from 'vite'
import { LOCALES, toLocaleCode } from '../src/platform/locales.ts'

/** Runs in the page, before the program. A wrong guess of the language costs one small file. */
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
    const as = href === texts ? 'fetch' : href.endsWith('.css') ? 'style' : 'script'
    // Safari would hand a lost preload to every later import of its file, but forgets it when asked for the file's data.
    const onerror = () => void fetch(href, { cache: 'only-if-cached', mode: 'same-origin' }).catch(() => {})
    const link = { rel: 'preload', as, crossOrigin: '', href, onerror }
    document.head.append(Object.assign(document.createElement('link'), link))
  }
}

/** A file and all that it imports, styles included, save what comes with the program. */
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
 * The first screen's texts, and on the first run its consent card, come beside the program and not after it.
 * Its programs can't be imported here, as `neighbours` does: they import the app, which would start before its styles.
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
      // Before the styles: a script after them waits until they have come.
      return html.replace(
        '<script type="module"',
        () =>
          `<script>(${preload})(${toLocaleCode}, ${JSON.stringify(LOCALES)}, ${JSON.stringify(files)})</script>\n    <script type="module"`,
      )
    },
  }
}
