import { getBaseUrl } from '@/common/env'
import { agreementUrl } from '@/common/opening/agreement'
import { locale, t } from '@/locale'
import { pageUrl } from '@/shell/address'

/** The operator's documents, each with its address in the app's language. */
export function documents(): { title: string; url: string }[] {
  const site = getBaseUrl('tolvik_doc_url') ?? ''
  const language = locale.value
  const agreement = (title: string, type: number) => ({ title, url: agreementUrl(type) })
  const list = (title: string, path: string) => ({ title, url: pageUrl(site + path, { language, appTitle: title }) })
  return [
    agreement(t('mine.setting.serviceAgreement'), 0),
    agreement(t('mine.setting.privacyPolicy'), 1),
    agreement(t('mine.setting.authorizationAgreement'), 2),
    { title: t('mine.setting.serviceRules'), url: `${site}/html/rule/${language.toLowerCase()}/index.html` },
    list(t('mine.setting.personalCollect'), '/personalCollect'),
    list(t('mine.setting.thirdPartyShare'), '/thirdPartyShare'),
  ]
}
