/**
 * Passes button presses and a check of the login from the web page to the app around it, and shows
 * the app's answer to that check.
 */
const ask = (request) => window.quvanoUni.postMessage({ data: [request] })
const told = new URLSearchParams(location.search)

for (const button of document.querySelectorAll('[data-url]'))
  button.onclick = () => ask({ action: 'navigateTo', url: button.dataset.url })

// Set before the check is asked for, so that the function is there when the answer comes. A
// `checkResult` other than 0 counts as unknown.
window.checkLogin = ({ data }) =>
  (document.querySelector('#check').textContent =
    data.checkResult === 0 ? 'The app confirms this passenger.' : 'The app doesn’t know this passenger.')

ask({
  action: 'checkLogin',
  params: { userId: told.get('userId'), userAreaCode: told.get('uPCode'), userPhone: told.get('uPhone') },
})
