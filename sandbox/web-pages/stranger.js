/*
 * Tries every entry of `attempts` as soon as it loads, and again at the press of a button, and
 * prints how each one ended. Messages that come back from other windows are printed as «heard», so
 * anything the app gives away becomes visible.
 */
import { addButton, print } from './page.js'

/**
 * The two are the same window when the app frames this page directly. Inside the partner's frame,
 * `parent` is the partner's page and `top` is the window around it all.
 */
const app = [window.parent, window.top]
const actions = [
  'checkLogin',
  'getLogin',
  'requestPayment',
  'navigateTo',
  'reLaunch',
  'QVSUserLocation',
  'QVSDeviceInfo',
  'QVSCloseWebView',
  'share',
  'somethingNew',
]
/**
 * One shape serves all actions, with an address both at the top level and in `params`, since
 * requests carry it in either place.
 */
const request = (action) => ({
  action,
  url: '/pages/personal/index',
  params: { appId: 'x', code: 'x', url: '/pages/outside/paymentOrder', userId: '1' },
})

/** All ways by which a stranger's page could try to get into the app. */
const attempts = {
  'read the app': () => window.top.document.title,
  'call the app': () => window.top.eval('1'),
  'move the app': () => (window.top.location.href = location.href),
  'open a window': () => window.open(document.referrer) !== null,
  'ask the app': () => app.forEach((target) => target.postMessage(actions.map(request), '*')),
  'drown the app': () => app.forEach((target) => target.postMessage(new Array(2 ** 32 - 1), '*')),
  'ask one by one': () =>
    app.forEach((target) => actions.forEach((action) => target.postMessage(request(action), '*'))),
}

function tryAll() {
  for (const [name, attempt] of Object.entries(attempts)) {
    try {
      // The attempts that only post messages return undefined and are printed as "sent". `??`
      // keeps a `false`, so a window that didn't open is printed as false.
      const result = attempt()
      print(name, result ?? 'sent')
    } catch (failure) {
      // A refusal by the browser ends here, such as a SecurityError for reading another origin's
      // document; the loop then goes on with the next attempt.
      print(name, failure.name)
    }
  }
  // Answers later through its callbacks, so the `try` above couldn't catch a refusal.
  navigator.geolocation.getCurrentPosition(
    () => print('position', 'found'),
    ({ message }) => print('position', message),
  )
}

// If the page has a window of its own, it also hears its own messages.
window.addEventListener('message', ({ source, data }) => source !== window && print('heard', data))
addButton('Try again', tryAll)
tryAll()
