import { getBaseUrl } from '@/common/env'
import { locale } from '@/locale'

/**
 * The address of a document in the app's language: 0 the service agreement, 1 the privacy policy, 2 the user
 * authorisation.
 */
export const agreementUrl = (type: number): string =>
  `${getBaseUrl('tolvik_doc_url')}/agreement?type=${type}&language=${locale.value}`
