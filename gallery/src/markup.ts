import { render, type TemplateResult } from 'lit';

/**
 * Returns the markup of a state as a developer would write it, without the attributes that elements
 * add themselves.
 */
export function markupOf(state: TemplateResult): string {
  const place = document.createElement('div');
  render(state, place);
  return [...place.childNodes].flatMap((node) => linesOf(node)).join('\n');
}

function linesOf(node: Node, indent = ''): string[] {
  if (node instanceof Text)
    return node.data.trim() ? [indent + node.data.trim().replace(/\s+/g, ' ')] : [];
  if (!(node instanceof Element)) return [];
  const empty = (node.cloneNode() as Element).outerHTML.replaceAll('=""', '');
  const end = `</${node.localName}>`;
  const start = indent + empty.replace(end, '');
  const content = [...node.childNodes].flatMap((child) => linesOf(child, `${indent}  `));
  if (content.length === 0) return [indent + empty];
  const isText = content.length === 1 && node.childElementCount === 0;
  return isText ? [start + content[0]!.trim() + end] : [start, ...content, indent + end];
}
