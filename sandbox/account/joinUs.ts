import type { AppFunctionCategory, FunctionPageConfig } from '../../src/common/api/partner'
import type { Calls } from '../business'
import { picture } from '../picture'
import { ok, rows } from '../reply'

const entry = (hant: string, hans: string, en: string, icon: string): FunctionPageConfig => ({
  linkUrl: 'http://operator.localhost/join',
  iconUrl: picture(`service/${icon}`),
  showNameZhHant: hant,
  showNameZhHans: hans,
  showNameEn: en,
  showFlag: '1',
})

const ENTRIES = [
  entry('成為司機', '成为司机', 'Become a driver', 'taxi'),
  entry('商戶入駐', '商户入驻', 'Open a shop', 'shop'),
]
const TITLE: AppFunctionCategory = { categoryZhHant: '加入我們', categoryZhHans: '加入我们', categoryEn: 'Join us' }

export const joinUsCalls: Calls = (api) => {
  api.get('/prod-api/app/functionPageConfig/list', (context) => rows(context, ENTRIES))
  api.get('/prod-api/app/sysAppFunctionCategory/getByCategory', (context) => ok(context, TITLE))
}
