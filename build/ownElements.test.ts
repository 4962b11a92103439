import { compile } from '@vue/compiler-dom'
import { expect, it } from 'vitest'
import { type VNode, createApp, nextTick, ref } from 'vue'
import { ownElements } from './ownElements'

/** The compiled code names its helpers itself. */
const helpers = await import('vue')

const Slots = { render: compileTemplate('<p><slot /></p><p><slot name="price">MOP {{ $attrs.price }}</slot></p>') }

function compileTemplate(template: string) {
  const { code } = compile(template, { prefixIdentifiers: true, nodeTransforms: [ownElements] })
  return new Function('Vue', code)(helpers) as () => VNode
}

/** Does what a browser's translator does. */
function translate(root: Element) {
  const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT)
  const all: Text[] = []
  while (texts.nextNode()) all.push(texts.currentNode as Text)
  for (const text of all.filter(({ data }) => data.trim()))
    text.replaceWith(Object.assign(document.createElement('font'), { textContent: text.data }))
}

it.each([
  ['alone in its element', '<p>MOP {{ price }}</p>'],
  ['beside an element', '<p>MOP {{ price }}<b>!</b></p>'],
  ['in a slot', '<Slots><i />MOP {{ price }}</Slots>'],
  ['in a named slot', '<Slots><template #price>MOP {{ price }}</template></Slots>'],
  ['in a slot that nobody fills', '<Slots :price="price" />'],
  ['under a condition', '<template v-if="price">MOP {{ price }}</template>'],
  ['in a row', '<template v-for="(one, place) in [price]" :key="place">MOP {{ one }}</template>'],
])('a text %s changes also in a page that is translated', async (_, template) => {
  const price = ref(310)
  const root = document.createElement('div')
  const render = compileTemplate(template)
  createApp({ components: { Slots }, inheritAttrs: false, setup: () => ({ price }), render }).mount(root)
  expect(root.textContent).toContain('MOP 310')
  translate(root)
  price.value = 230
  await nextTick()
  expect(root.textContent!.match(/MOP \d+/g)).toEqual(['MOP 230'])
})
