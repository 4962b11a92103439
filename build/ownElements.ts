import {
  type ElementNode,
  ElementTypes,
  type NodeTransform,
  NodeTypes,
  type TemplateChildNode,
} from '@vue/compiler-dom'

const isText = ({ type }: TemplateChildNode) => type === NodeTypes.TEXT || type === NodeTypes.INTERPOLATION
const canChange = ({ type }: TemplateChildNode) => type === NodeTypes.INTERPOLATION

/** An element for some texts. Browsers lay out an unknown element like the bare text. */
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

/** Groups the nodes: neighbouring texts stay together, and each other node is alone. */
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
 * Gives each text that can change an element of its own. A browser that translates the page replaces the app's text
 * nodes, but Vue would go on writing into the old ones: it renews only a text that is alone in its element.
 */
export const ownElements: NodeTransform = (node) => {
  const isElement = node.type === NodeTypes.ELEMENT
  if (!isElement && ![NodeTypes.ROOT, NodeTypes.IF_BRANCH, NodeTypes.FOR].includes(node.type)) return
  const { children } = node as { children: TemplateChildNode[] }
  if (isElement && node.tagType === ElementTypes.ELEMENT && children.every(isText)) return
  const wrapped = runsOf(children).flatMap((run) => (run.some(canChange) ? elementAround(run) : run))
  // Changes the list itself, since the compiler has already noted it as the list of a slot's children.
  children.splice(0, children.length, ...wrapped)
}
