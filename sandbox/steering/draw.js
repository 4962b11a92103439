/** Calls the sandbox itself, and gives the whole answer. */
export async function ask(path, method = 'GET', body) {
  const headers = { 'content-type': 'application/json' }
  return (await fetch(`/sandbox/${path}`, { method, headers, body: body && JSON.stringify(body) })).json()
}

export function element(tag, properties, ...children) {
  const made = Object.assign(document.createElement(tag), properties)
  made.append(...children)
  return made
}

function drawSwitch({ name, title, labels, label }) {
  const select = element('select', { name }, ...labels.map((text) => new Option(text, text, false, text === label)))
  select.onchange = () => ask(`switches/${name}`, 'PUT', { label: select.value })
  return element('label', {}, title, select)
}

let silence

/** Shows the result of a button for a moment. */
function say(text) {
  const line = document.querySelector('#said')
  line.textContent = text
  clearTimeout(silence)
  silence = setTimeout(() => (line.textContent = ''), 4000)
}

function drawButton({ name, title }) {
  async function onclick() {
    const { code, msg, data } = await ask(`buttons/${name}`, 'POST', {})
    say(code === 200 ? `Done: ${title}` : msg)
    if (code === 200 && data) window.open(`/sandbox/open?${new URLSearchParams({ page: data })}`, 'quvano')
  }
  return element('button', { onclick }, title)
}

function drawList({ title, lines }) {
  const drawLine = ({ text, open }) =>
    element('li', {}, open ? element('a', { href: `/#${open}`, target: 'quvano' }, text) : text)
  return lines.length ? [element('h3', {}, title), element('ul', {}, ...lines.map(drawLine))] : []
}

/**
 * A part of a board. It is drawn anew only when it has changed, since an open choice would close and a list would lose
 * its place.
 */
function part(className, draw) {
  const place = element('div', { className })
  let drawn = ''
  function update(things) {
    if (JSON.stringify(things) === drawn) return
    drawn = JSON.stringify(things)
    place.replaceChildren(...things.flatMap(draw))
  }
  return { place, update }
}

const boards = new Map()

function addBoard(title) {
  const id = `board-${boards.size}`
  const parts = {
    switches: part('switches', drawSwitch),
    buttons: part('row', drawButton),
    lists: part('lists', drawList),
  }
  const places = Object.values(parts).map(({ place }) => place)
  document.querySelector('#boards').append(element('section', { id }, element('h2', {}, title), ...places))
  document.querySelector('nav').append(element('a', { href: `#${id}` }, title))
  boards.set(title, parts)
  return parts
}

/** Draws the boards that the businesses declare. */
export async function drawBoards() {
  for (const board of (await ask('boards')).data) {
    const parts = boards.get(board.title) ?? addBoard(board.title)
    for (const [name, { update }] of Object.entries(parts)) update(board[name])
  }
}
