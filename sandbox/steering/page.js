/*
 * Runs the steering page, on which a person controls the phone that the app believes it runs on,
 * sends it events, and disturbs its back ends. The phone's state lies in local storage, and each
 * change also goes out on a broadcast channel, so that a running app can hear of it. The back
 * ends' state stays with the sandbox: the controls change it by calls, and `look` fetches and
 * draws it again after a change and every two seconds.
 */
import { ask, drawBoards, element } from './draw.js'

const NAME = 'stand-in'
const channel = new BroadcastChannel(NAME)
const find = (selector, within = document) => within.querySelector(selector)

const call = async (...request) => (await ask(...request)).data

/**
 * The module waits here, since `phone()` can't fill in first values without `newPhone` and the
 * rows of apps are built from `apps`.
 */
const { newPhone, apps } = await call('phone')

/** The phone as the app sees it. Fields that were never changed have their first values. */
function phone() {
  // Permissions and insets are merged one level deeper. If only `camera` is stored, the other
  // permissions still come from `newPhone`; a plain spread would lose them.
  const stored = JSON.parse(localStorage.getItem(NAME) ?? '{}')
  return {
    ...newPhone,
    ...stored,
    permissions: { ...newPhone.permissions, ...stored.permissions },
    insets: { ...newPhone.insets, ...stored.insets },
  }
}

/**
 * Stores the whole phone but sends only the change. The merge is shallow, so a caller that changes
 * one permission must pass all of them. Storing comes first, so that a page which reads the
 * storage on the message finds the new state.
 */
function steer(change) {
  localStorage.setItem(NAME, JSON.stringify({ ...phone(), ...change }))
  channel.postMessage({ set: change })
}

const startApp = () => window.open('/', 'quvano')

// Controls. Each is named after the field that it changes.

const permissionNames = {
  location: 'Location',
  notification: 'Notifications',
  camera: 'Camera',
  album: 'Photos',
  contacts: 'Contacts',
}
const permissionStates = {
  authorized: 'allowed',
  denied: 'refused',
  'not determined': 'not asked yet',
  'config error': "can't be read",
}

for (const [name, text] of Object.entries(permissionNames)) {
  const select = element('select', { name })
  select.append(...Object.entries(permissionStates).map(([value, state]) => new Option(state, value)))
  select.onchange = () => steer({ permissions: { ...phone().permissions, [name]: select.value } })
  find('#permissions div').append(element('label', {}, text, select))
}

for (const { name, title } of apps) {
  const box = element('input', { type: 'checkbox', value: name })
  box.onchange = () =>
    steer({ apps: box.checked ? [...phone().apps, name] : phone().apps.filter((app) => app !== name) })
  find('#apps div').append(element('label', {}, title, box))
}

const settings = ['os', 'osVersion', 'language', 'position', 'positionDelay', 'online', 'insets', 'keyboardHeight'].map(
  (name) => find(`[name=${name}]`),
)

/**
 * A checkbox with `data-on` stands for two JSON values instead of true and false. For other
 * controls the mere presence of `data-json` counts, even when it is empty, hence the comparison
 * with undefined.
 */
function valueOf(control) {
  const { on, off, json } = control.dataset
  if (control.type === 'checkbox') return on ? JSON.parse(control.checked ? on : off) : control.checked
  return json === undefined ? control.value : JSON.parse(control.value)
}

for (const control of settings) control.onchange = () => steer({ [control.name]: valueOf(control) })

function show() {
  const state = phone()
  for (const control of settings) {
    const value = state[control.name]
    // The reverse of `valueOf`. A checkbox with two values is checked for anything but its `off`
    // value. A JSON option must be written just as `JSON.stringify` writes it, without spaces and
    // with its keys in the same order, or it won't be selected.
    if (control.type === 'checkbox')
      control.checked = control.dataset.on ? JSON.stringify(value) !== control.dataset.off : value
    else control.value = control.dataset.json === undefined ? value : JSON.stringify(value)
  }
  for (const name of Object.keys(permissionNames)) find(`[name=${name}]`).value = state.permissions[name]
  for (const box of document.querySelectorAll('#apps input')) box.checked = state.apps.includes(box.value)
}

// A channel doesn't deliver to the object that posted, so this redraws the controls for changes
// made elsewhere, such as in the app or a second steering page.
channel.onmessage = show
show()

// Events

function onButton(selector, act) {
  // One listener on the container serves all its buttons, and `closest` also finds the button when
  // something inside it was clicked. Without `preventDefault` a button in a form would submit it
  // and reload the page.
  find(selector).addEventListener('click', (event) => {
    const button = event.target.closest('button')
    if (!button) return
    event.preventDefault()
    act(button.value)
  })
}

onButton('#push', (way) => {
  const push = Object.fromEntries(new FormData(find('#push')))
  // A running app gets the push as a message. For an app that has yet to start it is stored with
  // the phone first, where the app can find it when it opens.
  if (way !== 'starts') return channel.postMessage({ push, tapped: way === 'tapped' })
  steer({ launchPush: push })
  startApp()
})

onButton('#link', (way) => {
  const link = find('[name=link]').value
  if (way !== 'starts') return channel.postMessage({ link })
  steer({ launchLink: link })
  startApp()
})

onButton('#events', (event) => channel.postMessage({ [event]: true }))

// Back ends

const troubles = {
  slow: { kind: 'slow', delay: 4000 },
  silent: { kind: 'silent' },
  lost: { kind: 'lost' },
  someLate: { kind: 'late', delay: 5000, share: 0.1, seed: 7 },
  someDown: { kind: 'status', status: 503, share: 0.2, seed: 1 },
  busy: { kind: 'status', status: 429 },
  down: { kind: 'status', status: 503 },
}

onButton('#faults', async (name) => {
  if (name === 'expired') return call('expire-tokens', 'POST')
  // `times` is undefined unless "once" is checked, and JSON leaves undefined fields out, so such a
  // fault is sent without a limit.
  await call('faults', 'POST', {
    ...troubles[name],
    path: find('#where').value,
    times: find('#once').checked ? 1 : undefined,
  })
  await look()
})

find('#calm').onclick = async () => {
  await call('faults', 'DELETE')
  await look()
}

find('#reset').onclick = async () => {
  await call('reset', 'POST')
  await look()
}

find('#install').onclick = () => {
  // Clears all storage of this origin, whatever the app keeps there included, as on a fresh
  // install. `show` is called by hand because the message doesn't come back to this page.
  localStorage.clear()
  channel.postMessage({ set: newPhone })
  show()
  startApp()
}

const setClock = (change) => call('clock', 'PUT', change).then(look)
find('#speed').onchange = ({ target }) => setClock({ speed: Number(target.value) })
// The button's value is a string that the multiplication makes a number: "30" becomes 1,800,000
// milliseconds.
onButton('#jumps', (minutes) => setClock({ jump: minutes * 60_000 }))

function showClock({ speed, ahead }) {
  const choice = find('#speed')
  // A test may set a speed that the page doesn't offer. It gets an option of its own, as a select
  // can't show a value that it lacks.
  if (![...choice.options].some(({ value }) => Number(value) === speed))
    choice.append(new Option(`${speed} times as fast`, speed))
  if (Number(choice.value) !== speed) choice.value = speed
  // 5,400,000 milliseconds give 90 minutes and so "1 h 30 min". Less than half a minute rounds to
  // 0 and shows nothing.
  const minutes = Math.round(Math.abs(ahead) / 60_000)
  const span = `${Math.floor(minutes / 60)} h ${minutes % 60} min`
  find('#ahead').textContent = minutes ? `It is ${span} ${ahead > 0 ? 'ahead of' : 'behind'} yours.` : ''
}

const faultNames = { slow: 'Slow answer', late: 'Late answer', silent: 'No answer', lost: 'Answer lost' }

/**
 * A fault of kind `status` has no name in the table and shows its number, as in "503: /path, 20 %
 * of the calls".
 */
function nameOf({ kind, status, path, times, share }) {
  const limits = [share && `${share * 100} % of the calls`, times && 'next call only']
  return [`${faultNames[kind] ?? status ?? kind}: ${path}`, ...limits.filter(Boolean)].join(', ')
}

async function look() {
  const [faults, messages, clock] = await Promise.all([call('faults'), call('sms'), call('clock'), drawBoards()])
  showClock(clock)
  find('#active').replaceChildren(...faults.map((fault) => element('li', { textContent: nameOf(fault) })))
  find('#calm').hidden = faults.length === 0
  // Takes the first message as the newest. Its area code loses two characters for the plus sign,
  // so 00853 reads +853.
  const newest = messages[0]
  find('#sms').hidden = !newest
  if (!newest) return
  find('#sms output').textContent = newest.code
  find('#sms p').textContent =
    `+${newest.phoneAreaCode.slice(2)} ${newest.phone}, ${new Date(newest.time).toLocaleTimeString()}`
}

await look()
// A hidden page skips its turn and catches up within two seconds of being shown again.
setInterval(() => document.hidden || look(), 2000)
