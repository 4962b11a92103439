import { phoneLanguage } from '../language'
import { happen } from '../standIn'
import css from './dialog.css?inline'

export type Choice = {
  text: string
  /** A short text at the row's end, for example a setting's state. */
  note?: string
}

type Question<Name extends string> = {
  title: string
  text?: string
  /** The label of a text field in the dialog. */
  input?: string
  choices: { [name in Name]?: Choice | string }
  /** The button that Esc presses. Without it the person must choose. */
  cancel?: NoInfer<Name>
  /** The dialog hides the app completely. */
  isOpaque?: boolean
}

export type Reply<Name> = { choice: Name; text: string }

/** The phone speaks Chinese or English. */
export const say = (chinese: string, english: string): string => (phoneLanguage().startsWith('zh') ? chinese : english)

function element<Tag extends keyof HTMLElementTagNameMap>(
  tag: Tag,
  text = '',
  className = '',
): HTMLElementTagNameMap[Tag] {
  return Object.assign(document.createElement(tag), { textContent: text, className })
}

function button(name: string, choice: Choice | string): HTMLButtonElement {
  const { text, note = '' } = typeof choice === 'string' ? { text: choice } : choice
  const control = element('button', text)
  control.value = name
  if (note) control.append(element('small', note))
  return control
}

/** Puts a part of the phone's own screen over everything, with styles that don't mix with the app's. */
export function overApp(part: HTMLElement): () => void {
  const host = document.createElement('stand-in-phone')
  const style = element('style', css)
  host.attachShadow({ mode: 'open' }).append(style, part)
  document.body.append(host)
  return () => host.remove()
}

/** A dialog of the phone's system, or of another app on it. */
export async function ask<Name extends string>(question: Question<Name>): Promise<Reply<Name>> {
  const dialog = element('dialog')
  const form = element('form')
  form.method = 'dialog'
  const title = element('h2', question.title)
  const input = element('input')
  if (question.input)
    Object.assign(input, { placeholder: question.input, ariaLabel: question.input, autocomplete: 'off' })
  const choices = Object.entries(question.choices) as [Name, Choice | string][]
  form.append(
    title,
    element('p', question.text),
    ...(question.input ? [input] : []),
    ...choices.map(([name, choice]) => button(name, choice)),
  )
  dialog.append(form)
  dialog.ariaLabel = question.title
  if (question.isOpaque) dialog.className = 'opaque'
  // The title takes the focus. Otherwise the first button would have it, and would look chosen.
  title.tabIndex = -1
  const first = question.input ? input : title
  first.autofocus = true

  const remove = overApp(dialog)
  const choice = await new Promise<Name>((resolve) => {
    dialog.addEventListener('close', () => {
      const answer = (dialog.returnValue as Name) || question.cancel
      if (answer) resolve(answer)
      else dialog.showModal()
    })
    dialog.showModal()
  })
  remove()
  return { choice, text: input.value }
}

/** While another app lies in front, this one is in the background. */
export async function inOtherApp<T>(use: () => Promise<T>): Promise<T> {
  happen({ background: true })
  return use().finally(() => happen({ foreground: true }))
}
