/** The tables of the personal centre. */

/** The businesses that feedback can be about. */
export const SCENE_LIST = [
  {
    value: 1,
    i18n: 'common.businessType.macaoTaxi',
    businessCode: 'VIDIV_EROD',
    icon: '/static/images/person/macaoTaxi.png',
    cn: '电召的士',
  },
  {
    value: 2,
    i18n: 'common.businessType.taxi',
    businessCode: 'KESTO',
    icon: '/static/images/person/taxi.png',
    cn: '普通的士',
  },
  {
    value: 3,
    i18n: 'common.businessType.overseasTaxi',
    businessCode: 'OVERSEAS_TAXI',
    icon: '/static/images/person/overseasTaxi.png',
    cn: '跨境打车',
  },
  {
    value: 4,
    i18n: 'common.businessType.HKMOJet',
    businessCode: 'HK_MO_JET',
    icon: '/static/images/person/HKMOJet.png',
    cn: '船票',
  },
  {
    value: 5,
    i18n: 'common.businessType.HKMOExpress',
    businessCode: 'HK_MO_EXPRESS',
    icon: '/static/images/person/HKMOExpress.png',
    cn: '港澳快线',
  },
  {
    value: 6,
    i18n: 'common.businessType.life',
    businessCode: 'LIFE',
    icon: '/static/images/person/life.png',
    cn: '吃喝玩乐',
  },
]
