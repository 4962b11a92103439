// The bridge by which a web page talks to the app around its frame. On phones the app's own view provides `quvanoUni`.
const functions =
  'checkLogin getLogin requestPayment QVSScanCode QVSUserLocation QVSKeyboardHeight QVSDeviceInfo QVSNoticeInfo QVSUndefined webViewShare getScanCode'.split(
    ' ',
  )

window.quvanoUni ??= {
  getEnv: (answer) => answer({ app: false }),
  postMessage: ({ data }) => window.parent.postMessage(data, '*'),
}

window.addEventListener('message', ({ source, data }) => {
  if (source === window.parent && functions.includes(data?.action)) window[data.action]?.(data.argument)
})
