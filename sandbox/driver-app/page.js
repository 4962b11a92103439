// The operator's driver app, which shows pages of the passenger app. Where it stands on the app's own origin it is an app
// with a bridge in the pages; on the operator's origin it is a web page with the pages in a frame.
const port = location.port ? `:${location.port}` : ''
const isWebPage = location.hostname === 'operator.localhost'
const pagesOrigin = isWebPage ? `http://localhost${port}` : location.origin
const pages = isWebPage ? `${pagesOrigin}/` : '/sandbox/driver-app/pages'
const form = document.querySelector('form')
const fields = form.elements
const screen = document.querySelector('#screen')

document.querySelector('#mode').textContent = isWebPage ? 'A web page with a frame' : 'An app with a bridge'
fields.page.value = new URLSearchParams(location.search).get('page') ?? '/pagesMall/pages/product/index'

async function driver() {
  const body = JSON.stringify({ phone: '66990001', phoneAreaCode: '00853', name: '司機阿強' })
  const answer = await fetch('/sandbox/sign-in', {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body,
  })
  return (await answer.json()).data.token
}

function note(message) {
  const line = document.createElement('li')
  line.textContent = JSON.stringify(message)
  document.querySelector('#messages').prepend(line)
}

function show(address) {
  const frame = document.createElement('iframe')
  frame.title = 'The page'
  frame.src = address
  screen.replaceChildren(frame)
}

async function hear({ action, params }, page) {
  note({ action, params })
  if (action === 'getAppToken' && fields.answers.checked) {
    const data = { token: await driver() }
    if (isWebPage) page.postMessage({ action, code: 200, data }, pagesOrigin)
    else page.getAppToken?.({ code: 200, data })
  }
  if (action === 'openWebviewUrl') show(params.path)
  // The link opens the passenger app that people know at localhost, as if it were on the same phone.
  if (action === 'openAppUrl')
    window.open(
      `http://localhost${port}/sandbox/driver-app/link?${new URLSearchParams({ link: withChannel(params.path) })}`,
    )
}

const withChannel = (address) =>
  address.includes('channelId=')
    ? address
    : `${address}${address.includes('?') ? '&' : '?'}channelId=${fields.channelId.value}`

// The app's pages take this object for the driver app's bridge.
window.quvanoUni = {
  getEnv: (answer) => answer({ app: true }),
  postMessage: ({ data }) => hear(data, document.querySelector('iframe').contentWindow),
}

window.addEventListener('message', ({ origin, source, data }) => {
  if (isWebPage && origin === pagesOrigin && data?.action) void hear(data, source)
})

function open(event) {
  event?.preventDefault()
  show(`${pages}#${withChannel(fields.page.value)}`)
}

form.addEventListener('submit', open)
open()
