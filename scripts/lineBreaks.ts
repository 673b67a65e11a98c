import { NodeTypes, type NodeTransform, type TemplateChildNode } from '@vue/compiler-core'

/** A line break in a template is layout, not a space between two words. */
export const dropLineBreaks: NodeTransform = node => {
  if (!('children' in node) || (node.type === NodeTypes.ELEMENT && node.tag === 'pre')) return
  const children = node.children as TemplateChildNode[]
  for (const child of [...children]) {
    if (child.type !== NodeTypes.TEXT) continue
    if (/^\s*\n/.test(child.loc.source)) child.content = child.content.trimStart()
    if (/\n\s*$/.test(child.loc.source)) child.content = child.content.trimEnd()
    // Others hold on to this very list.
    if (!child.content) children.splice(children.indexOf(child), 1)
  }
}
