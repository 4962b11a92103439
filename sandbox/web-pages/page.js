// Shared by the pages of the three sites, which print what the app tells them and what it answers.
const find = (selector) => document.querySelector(selector)

export const ask = (...requests) => window.quvanoUni.postMessage({ data: requests })

/** Lets the site's own server open a transaction, and asks the app to have it paid. */
export async function askForPayment(button) {
  // The address names the test's world, since a frame of another site gets no cookie.
  const world = new URLSearchParams({ world: told.get('world') ?? '' })
  const { data: url, msg } = await (await fetch(`/sandbox/buttons/${button}?${world}`, { method: 'POST' })).json()
  if (url) ask({ action: 'requestPayment', params: { url } })
  else print('refused', msg)
}

export function print(name, answer) {
  const line = document.createElement('li')
  line.textContent = `${name} ${JSON.stringify(answer)}`
  find('#answers').prepend(line)
}

export function addButton(text, act) {
  const button = document.createElement('button')
  button.textContent = text
  button.onclick = act
  find('.buttons').append(button)
}

/** The page's address, with the query of its route. */
const told = new URLSearchParams(`${location.search.slice(1)}&${location.hash.split('?')[1] ?? ''}`)
for (const [name, value] of told) {
  const [term, text] = [document.createElement('dt'), document.createElement('dd')]
  term.textContent = name
  text.textContent = value
  find('#told').append(term, text)
}
