import { expect, test } from 'vitest'
import { addressOfUpdate } from './update'

const phone = { language: 'zh-Hant', storeHost: 'store.example', now: 5 }

test.each([
  [true, 'https://a.example/app.apk', 'https://a.example/app.apk?lang=zh-Hant&timestamp=5'],
  [true, 'https://a.example/get?os=1', 'https://a.example/get?os=1&lang=zh-Hant&timestamp=5'],
  [false, 'https://a.example/cn/app/2go/id1597?mt=8', 'itms-apps://store.example/cn/app/id1597?mt=8'],
  [false, 'https://a.example/cn/app/2go', 'itms-apps://store.example/cn/app/id2?mt=8'],
  [false, 'https://a.example/15/app', ''],
  [true, '', ''],
])('Android %s: %s opens %s', (isAndroid, appUrl, address) => {
  expect(addressOfUpdate({ appUrl }, { ...phone, isAndroid })).toBe(address)
})
