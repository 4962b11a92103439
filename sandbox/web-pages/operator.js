/*
 * Gives the page one button for each request in a table and prints what the app sends back. A
 * click hands the request to `ask`, which posts it over the bridge. An answer comes back as a call
 * of a global function named after its action, which is why the handlers hang on `window`. Payment
 * takes a longer way: the site's own server opens the transaction first, and only the address it
 * returns goes to the app.
 */
import { addButton, ask, askForPayment, print } from './page.js'

const requests = [
  { action: 'checkLogin', params: { userId: '1', userAreaCode: '00853', userPhone: '66881234' } },
  { action: 'getLogin', params: { appId: 'sandbox', code: 'one-time' } },
  { action: 'navigateTo', url: '/pages/personal/setting/index' },
  { action: 'redirectTo', url: '/pages/personal/setting/about' },
  { action: 'reLaunch', url: '/pages/personal/index' },
  { action: 'switchTab', url: '/pages/order/index' },
  { action: 'scanCode' },
  { action: 'scanCode', type: 'preDetail' },
  { action: 'QVSScanCode', params: { scanType: ['qrCode', 'barCode'] } },
  { action: 'share' },
  { action: 'share', navigateTo: 'webview' },
  { action: 'download', imgUrl: `${location.origin}/picture.svg` },
  { action: 'QVSUserLocation', params: { type: 'gcj02' } },
  { action: 'QVSKeyboardHeight' },
  { action: 'QVSDeviceInfo' },
  { action: 'QVSNoticeInfo' },
  { action: 'QVSFriends' },
  {
    action: 'QVSGeneralFriends',
    params: {
      path: '/pages/life/purchase/detail?id=100&marketType=group',
      title: '一起去吃早茶',
      imageUrl: `${location.origin}/picture.svg`,
      type: 0,
    },
  },
  { action: 'QVSToWxMini', params: { path: '/pages/index/index' } },
  { action: 'QVSUpdateTitle', params: { title: '雨天出行', frontColor: '#ffffff', backgroundColor: '#008043' } },
  { action: 'quvanoCallPhone', params: { phone: '+853 0000 0000' } },
  { action: 'QVSCloseWebView' },
  { action: 'somethingNew' },
]

for (const request of requests) {
  // Looks only at the top level of a request, so `scanCode` with type `preDetail` is labelled
  // "scanCode, preDetail", while the `type` inside the `params` of `QVSUserLocation` doesn't show.
  const detail = request.type ?? request.navigateTo
  addButton(detail ? `${request.action}, ${detail}` : request.action, () => ask(request))
}
addButton('requestPayment', () => askForPayment('partner.taxi'))

// The set drops names that occur twice in the table, such as `scanCode` and `share`. The names
// added by hand have no row there, yet answers may come under them. The bridge in uni.js calls
// only names on its own list, so a new kind of answer must be added there too.
for (const name of new Set([
  ...requests.map(({ action }) => action),
  'requestPayment',
  'webViewShare',
  'getScanCode',
  'QVSUndefined',
]))
  window[name] = (answer) => print(name, answer)
