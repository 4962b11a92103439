/*
 * Plays a shop that asks the app for a login, a payment and a position, and prints the answers
 * that come back through global functions. Its other buttons lead to the stranger's page or show
 * it in a frame, so that the app meets an unknown origin after or inside a known one.
 */
import { addButton, ask, askForPayment, print } from './page.js'

/**
 * `location.port` is empty on a protocol's default port, and then no colon may follow the host
 * name.
 */
const port = location.port ? `:${location.port}` : ''
const stranger = `http://stranger.localhost${port}/`

for (const name of ['getLogin', 'requestPayment', 'QVSUserLocation']) window[name] = (answer) => print(name, answer)

addButton('Sign in with Quvano', () => ask({ action: 'getLogin', params: { appId: 'noodles', code: 'one-time' } }))
addButton('Pay MOP 48', () => askForPayment('partner.noodles'))
addButton('Find me', () => ask({ action: 'QVSUserLocation' }))
addButton('Go on to a stranger', () => location.assign(stranger))
addButton('Ask where I am, and go on to a stranger', () => {
  // Asked before leaving, so the answer can arrive when the stranger's page already stands in this
  // window.
  ask({ action: 'QVSUserLocation' })
  location.assign(stranger)
})
addButton('Show a stranger in a frame', () => {
  const frame = Object.assign(document.createElement('iframe'), { src: stranger, title: 'A stranger' })
  document.body.append(frame)
})
