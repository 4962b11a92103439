import {
  type ElementNode,
  ElementTypes,
  type NodeTransform,
  NodeTypes,
  type TemplateChildNode,
} from '@vue/compiler-dom'

const isText = ({ type }: TemplateChildNode) => type === NodeTypes.TEXT || type === NodeTypes.INTERPOLATION
const canChange = ({ type }: TemplateChildNode) => type === NodeTypes.INTERPOLATION

/** Browsers lay out an element that they don't know as they do the bare text. */
const elementAround = (texts: TemplateChildNode[]): ElementNode => ({
  type: NodeTypes.ELEMENT,
  tag: 'live-text',
  tagType: ElementTypes.ELEMENT,
  ns: 0,
  props: [],
  children: texts,
  codegenNode: undefined,
  loc: texts[0]!.loc,
})

/** Each text together with those that follow it closely, each other node by itself. */
function runsOf(nodes: TemplateChildNode[]): TemplateChildNode[][] {
  const runs: TemplateChildNode[][] = []
  for (const node of nodes) {
    const last = runs.at(-1)
    if (last && isText(last[0]!) && isText(node)) last.push(node)
    else runs.push([node])
  }
  return runs
}

/**
 * Gives each text that can change an element of its own. A browser that translates the page puts other text nodes in the
 * place of the app's, and Vue goes on writing into the old ones. It renews only what is alone in its element.
 */
export const ownElements: NodeTransform = (node) => {
  const isElement = node.type === NodeTypes.ELEMENT
  if (!isElement && ![NodeTypes.ROOT, NodeTypes.IF_BRANCH, NodeTypes.FOR].includes(node.type)) return
  const { children } = node as { children: TemplateChildNode[] }
  if (isElement && node.tagType === ElementTypes.ELEMENT && children.every(isText)) return
  const wrapped = runsOf(children).flatMap((run) => (run.some(canChange) ? elementAround(run) : run))
  // The compiler has already noted the list of a slot's children, so the same list changes.
  children.splice(0, children.length, ...wrapped)
}
