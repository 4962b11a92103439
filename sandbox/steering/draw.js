/** Asks the sandbox itself; gives the whole answer. */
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

function drawButton({ name, title }) {
  async function onclick() {
    const { code, msg, data } = await ask(`buttons/${name}`, 'POST', {})
    if (code !== 200) alert(msg)
    else if (data) window.open(`/#${data}`, 'quvano')
  }
  return element('button', { onclick }, title)
}

function drawList({ title, lines }) {
  const drawLine = ({ text, open }) =>
    element('li', {}, open ? element('a', { href: `/#${open}`, target: 'quvano' }, text) : text)
  return lines.length ? [element('h3', {}, title), element('ul', {}, ...lines.map(drawLine))] : []
}

function drawBoard({ title, switches, buttons, lists }) {
  const row = buttons.length ? [element('p', { className: 'row' }, ...buttons.map(drawButton))] : []
  return element(
    'section',
    {},
    element('h2', {}, title),
    ...switches.map(drawSwitch),
    ...row,
    ...lists.flatMap(drawList),
  )
}

let drawn = ''

/** Draws what the businesses declare, unless nothing has changed: a list that is open would close. */
export async function drawBoards(place) {
  const { data } = await ask('boards')
  if (JSON.stringify(data) === drawn) return
  drawn = JSON.stringify(data)
  place.replaceChildren(...data.map(drawBoard))
}
