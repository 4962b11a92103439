import type { LocaleCode } from '../../src/platform/locales.ts'

/** The operator's account for push messages on Android, if it lies in the repo's folder. */
export const PUSH_ACCOUNT = 'google-services.json'

/** The web view of an older iOS can't run the app, so the app can't be installed there. */
export const OLDEST_IOS = '16.4'

/**
 * The icon for Android's status bar, which shows only a picture's outline. The app's own icon would be a plain square
 * there.
 */
export const STATUS_ICON = 'ic_status'

/** Links that open the app. The second is the way back from a chartered bus's bank page. */
export const OWN_SCHEMES = ['quvano', 'tolvikapp']

/** Apps about which the app asks whether they are installed. */
export const OTHER_APPS = {
  android: ['com.tencent.mm', 'com.autonavi.minimap', 'com.baidu.BaiduMap', 'com.tencent.map'],
  ios: ['weixin', 'iosamap', 'baidumap', 'qqmap', 'maps', 'alipay', 'alipays', 'quvanoDriver'],
}

type Permission = { android: string[]; ios: string[]; why: Record<LocaleCode, string> }

/**
 * The permissions that the app asks for. An iPhone shows `why` in its question. Android's question takes no text, so
 * the screens explain there.
 */
export const PERMISSIONS: Permission[] = [
  {
    android: ['ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION'],
    ios: ['NSLocationWhenInUseUsageDescription', 'NSLocationAlwaysAndWhenInUseUsageDescription'],
    why: {
      'zh-Hant': '用於確定你的上車點，並顯示附近的的士和門店。',
      'zh-Hans': '用于确定你的上车点，并显示附近的的士和门店。',
      en: 'Your location sets your pick-up point and shows taxis and stores near you.',
    },
  },
  {
    android: ['CAMERA'],
    ios: ['NSCameraUsageDescription'],
    why: {
      'zh-Hant': '用於掃碼，以及為頭像、對話、意見反饋和售後申請拍照。',
      'zh-Hans': '用于扫码，以及为头像、对话、意见反馈和售后申请拍照。',
      en: 'The camera scans codes and takes photos for your profile, chats, feedback and returns.',
    },
  },
  {
    android: [],
    ios: ['NSPhotoLibraryUsageDescription'],
    why: {
      'zh-Hant': '用於為頭像、對話、意見反饋和售後申請選擇照片。',
      'zh-Hans': '用于为头像、对话、意见反馈和售后申请选择照片。',
      en: 'Choose photos for your profile, chats, feedback and returns.',
    },
  },
  {
    android: [],
    ios: ['NSPhotoLibraryAddUsageDescription'],
    why: {
      'zh-Hant': '用於把你選擇儲存的圖片放入相簿。',
      'zh-Hans': '用于把你选择保存的图片放入相册。',
      en: 'Pictures that you choose to save are added to your photos.',
    },
  },
  {
    android: ['READ_CONTACTS'],
    ios: ['NSContactsUsageDescription'],
    why: {
      'zh-Hant': '替他人叫車時，用於從通訊錄選擇乘車人。',
      'zh-Hans': '替他人叫车时，用于从通讯录选择乘车人。',
      en: 'Pick the rider from your contacts when you call a taxi for somebody else.',
    },
  },
]

/** Permissions that need no explanation on an iPhone. */
export const ANDROID_PERMISSIONS = ['POST_NOTIFICATIONS', 'CALL_PHONE']
