import type { ShareSetting } from '../../src/common/api/customer'
import type { AppFunctionCategory, FunctionPageConfig } from '../../src/common/api/partner'
import { type Answers, data, done, list, picture } from '../fixed'

const share: ShareSetting = {
  shareType: 0,
  shareUrl: 'http://operator.localhost/share',
  title: '同行有禮',
  summary: '邀請好友一起出行，雙方都有優惠券。',
  imageUrl: picture('float/friends'),
}

const joinUs = (hant: string, hans: string, en: string, icon: string): FunctionPageConfig => ({
  linkUrl: 'http://operator.localhost/join',
  iconUrl: picture(`service/${icon}`),
  showNameZhHant: hant,
  showNameZhHans: hans,
  showNameEn: en,
  showFlag: '1',
})
const joinUsTitle: AppFunctionCategory = {
  categoryZhHant: '加入我們',
  categoryZhHans: '加入我们',
  categoryEn: 'Join us',
}

export const fixed: Answers = {
  'GET /app/sysDriverPointsDetail/pointsInfo': data({ points: 560 }),
  'GET /app/bizShareManage/getInfo/:id?': data(share),

  'POST /app/config/checkAppCode': done,
  'GET /app/functionPageConfig/list': list([
    joinUs('成為司機', '成为司机', 'Become a driver', 'taxi'),
    joinUs('商戶入駐', '商户入驻', 'Open a shop', 'shop'),
  ]),
  'GET /app/sysAppFunctionCategory/getByCategory': data(joinUsTitle),

  'POST /app/customerLog/add': done,
  'POST /app/bizLifeMaterialDistributorOpenLog/add': done,
}
