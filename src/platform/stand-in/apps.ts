type App = {
  name: string
  title: string
  androidName?: string
  /** The app opens addresses that begin with one of these. */
  schemes: string[]
}

/** Apps that the stand-in phone can have; `apps` of its state names those that it has. */
export const knownApps: App[] = [
  { name: 'weixin', title: '微信', androidName: 'com.tencent.mm', schemes: ['weixin:'] },
  { name: 'amap', title: '高德地圖', androidName: 'com.autonavi.minimap', schemes: ['amapuri:', 'iosamap:'] },
  { name: 'baidumap', title: '百度地圖', androidName: 'com.baidu.BaiduMap', schemes: ['baidumap:'] },
  { name: 'qqmap', title: '騰訊地圖', androidName: 'com.tencent.map', schemes: ['qqmap:'] },
  { name: 'maps', title: 'Apple地圖', schemes: ['maps:'] },
  { name: 'bocpay', title: '中國銀行', schemes: [] },
  { name: 'icbc', title: '工商銀行', schemes: [] },
  { name: 'taifung', title: '大豐銀行', schemes: [] },
  { name: 'alipay', title: '支付寶', schemes: ['alipay:', 'alipays:'] },
  { name: 'driver', title: 'Quvano 司機', schemes: ['quvanoDriver:'] },
]

/** Every phone has an app for these addresses. */
export const systemSchemes = /^(https?|tel|sms|mailto|itms-apps|market):/i
