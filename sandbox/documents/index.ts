/*
 * Serves the operator's texts as complete HTML pages, put together anew for each request. A route
 * picks the text and reads the language from its own part of the address: the query's `language`,
 * the query's `lang` or the path. `pageIn` then chooses the wording and `page` wraps it in markup.
 * Simplified Chinese is converted from the Traditional page, so a change of the Traditional text
 * changes both.
 */
import { Converter } from 'opencc-js'
import type { Business, Calls } from '../business'
import { cancellationNotice, personalCollect, serviceRules, thirdPartyShare } from './account'
import { type Document, type Translated, documents, passengerRegulations, refundNotice } from './documents'
import { packageAgreement, packageRules } from './packages'

/**
 * From Hong Kong's Traditional characters to the mainland's Simplified ones. It is made once, when
 * the module loads.
 */
const simplified = Converter({ from: 'hk', to: 'cn' })

const STYLE = `
body { max-width: 640px; margin: 0 auto; padding: 24px 20px 48px; color: #1a1a1a; font: 16px/1.7 -apple-system, Roboto, 'Noto Sans CJK TC', sans-serif; }
h1 { font-size: 24px; line-height: 1.3; }
h2 { margin: 28px 0 4px; font-size: 17px; }
p { margin: 0 0 8px; color: #4d4d4d; }
:lang(en) { font-variant-east-asian: proportional-width; }`

/**
 * The first text of a section is its heading and each further one a paragraph: three texts give
 * one h2 and two p.
 */
function page({ title, sections }: Document, language: string): string {
  const body = sections
    .map(([heading, ...paragraphs]) => `<h2>${heading}</h2>${paragraphs.map((text) => `<p>${text}</p>`).join('')}`)
    .join('')
  return `<!doctype html><html lang="${language}"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1"><title>${title}</title><style>${STYLE}</style></head><body><h1>${title}</h1>${body}</body></html>`
}

/**
 * A missing or unknown language gets the Traditional page.
 */
function pageIn(document: Translated, language?: string): string {
  if (language === 'en') return page(document.en, 'en')
  const html = page(document['zh-Hant'], 'zh-Hant')
  // `page` has already written zh-Hant into the html tag, so the tag has to follow the converted
  // text.
  return language === 'zh-Hans' ? simplified(html).replace('lang="zh-Hant"', 'lang="zh-Hans"') : html
}

/** The operator's documents, on its web host. */
const calls: Calls = (api) => {
  api.get('/agreement', (context) => {
    const { type = 0, language } = context.req.query()
    // Without `type` the first document is shown. "abc" becomes NaN, finds nothing and ends in a
    // 404.
    const document = documents[Number(type)]
    return document ? context.html(pageIn(document, language)) : context.notFound()
  })
  // The path has the language in small letters: "zh-hans" becomes "zh-Hans", which `pageIn`
  // compares exactly, while "en" stays as it is.
  api.get('/html/rule/:language/index.html', (context) =>
    context.html(pageIn(serviceRules, context.req.param('language').replace('-h', '-H'))),
  )
  // The names of the constants are the addresses, so renaming one moves its page.
  for (const [name, document] of Object.entries({ personalCollect, thirdPartyShare, cancellationNotice }))
    api.get(`/${name}`, (context) => context.html(pageIn(document, context.req.query('language'))))
  for (const [name, document] of Object.entries({ refundNotice, passengerRegulations }))
    api.get(`/${name}`, (context) => context.html(pageIn(document, context.req.query('lang'))))
  api.get('/benefitPackageAgreement', (context) => context.html(pageIn(packageAgreement, context.req.query('lang'))))
  api.get('/benefitPackageDescribe', (context) => context.html(pageIn(packageRules, context.req.query('lang'))))
}

export default { title: 'Documents', calls } satisfies Business
