import type { LOCALES } from '@/platform/locales'

/** A path's prefix in each package of pages. */
export const PAGE_PATH = { main: '', order: '', public: '', travel: '', mall: '' }

/** CONTINUED leaves the indicator up after a good answer. The caller hides it. */
export const SHOW_LOADING = { HIDE: 0, SHOW: 1, CONTINUED: 2 } as const

export const API_SOURCE_TYPE = {
  ANDROID: 1,
  IOS: 2,
  WEB: 3,
  CLIENT: 4,
  WEIXIN: 5,
  HARMONY: 6,
  PCWEB: 7,
  HARMONYMP: 8,
} as const

/** The name of each list in the store, which is also the beginning of its storage key. */
export const STORE_HISTORY = {
  ADDRESS_SEARCH_HISTORY: 'addressSearchHistory',
  VICARIOUS_HISTORY: 'vicariousHistory',
  FLIGHT_HISTORY: 'flightHistory',
  PURCHASE_HISTORY: 'purchaseHistory',
} as const

type Named<Codes> = { readonly [Row in keyof Codes]: { name: string; value: Codes[Row] } }
/** Each language is named in itself, so that its speakers can read it. */
export const LANGUAGE_ARRAY: Named<typeof LOCALES> = [
  { name: '繁體中文', value: 'zh-Hant' },
  { name: '简体中文', value: 'zh-Hans' },
  { name: 'English', value: 'en' },
]

export const PHONE_AREA_CODE = { mainland: '0086', hongKong: '00852', macao: '00853' } as const

export const PHONE_AREA_CODE_ARRAY = [
  { value: '00853', text: '+853', name: '+853', i18n: 'login.MacauChina', checkRules: /^\d{8}$/ },
  { value: '00852', text: '+852', name: '+852', i18n: 'login.HongKongChina', checkRules: /^\d{8}$/ },
  { value: '0086', text: '+86', name: '+86', i18n: 'login.ChineseMainland', checkRules: /^1[3-9]\d{9}$/ },
]

/** The actions for the home address, then those for the company's. */
export const ADDRESS_ARRAY = [
  [
    { value: 0, name: '修改家地址', i18n: 'mine.address.set.modal.modifyHomeAddress' },
    { value: 1, name: '删除家地址', i18n: 'mine.address.set.modal.deleteHomeAddress' },
  ],
  [
    { value: 0, name: '修改公司地址', i18n: 'mine.address.set.modal.modifyCompanyAddress' },
    { value: 1, name: '删除公司地址', i18n: 'mine.address.set.modal.deleteCompanyAddress' },
  ],
]
