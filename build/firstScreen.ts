import type { Plugin } from 'vite'
import { PREFIX } from './texts.ts'

type Files = { texts: Record<string, string>; consent: string }

/** Runs in the page, before the program. A wrong guess of the language costs one small file. */
function preload({ texts, consent }: Files) {
  const stored = (key: string) => {
    try {
      return JSON.parse(localStorage.getItem(`quvano:${key}`) ?? '""') as string
    } catch {
      return ''
    }
  }
  const language = stored('phone.locale') || navigator.language
  const code = /^en/.test(language) ? 'en' : /^zh(?!.*(hant|hk|mo|tw))/i.test(language) ? 'zh-Hans' : 'zh-Hant'
  for (const href of [texts[code]!, stored('new_quva_agreement') ? '' : consent]) {
    if (href) document.head.append(Object.assign(document.createElement('link'), { rel: 'preload', as: 'script', crossOrigin: '', href }))
  }
}

/**
 * The first screen's texts, and on the first run its consent card, come beside the program and not after it.
 * These are no module preloads: one that fails would make every later import of its file fail too.
 */
export function firstScreen(): Plugin {
  return {
    name: 'first-screen',
    transformIndexHtml(_, { bundle }) {
      const files: Files = { texts: {}, consent: '' }
      for (const chunk of Object.values(bundle ?? {})) {
        const id = (chunk.type === 'chunk' && chunk.facadeModuleId) || ''
        const locale = new RegExp(`${PREFIX}(.+)/start$`).exec(id)?.[1]
        if (locale) files.texts[locale] = `/${chunk.fileName}`
        if (id.endsWith('/AgreementPopup.vue')) files.consent = `/${chunk.fileName}`
      }
      if (!files.consent) return []
      return [{ tag: 'script', children: `(${preload})(${JSON.stringify(files)})`, injectTo: 'head' }]
    },
  }
}
