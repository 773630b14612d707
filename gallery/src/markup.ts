import { render, type TemplateResult } from 'lit';

/**
 * Returns the markup of a state as a developer would write it, without the attributes that elements
 * add themselves.
 */
export function markupOf(state: TemplateResult): string {
  const container = document.createElement('div');
  render(state, container);
  return [...container.childNodes].flatMap((node) => linesOf(node)).join('\n');
}

function linesOf(node: Node, indent = ''): string[] {
  if (node instanceof Text) {
    const text = node.data.trim().replace(/\s+/g, ' ');
    return text ? [indent + text] : [];
  }
  if (!(node instanceof Element)) return [];
  const withoutContent = (node.cloneNode() as Element).outerHTML.replaceAll('=""', '');
  const endTag = `</${node.localName}>`;
  const startTag = withoutContent.replace(endTag, '');
  const content = [...node.childNodes].flatMap((child) => linesOf(child, `${indent}  `));
  if (content.length === 0) return [indent + withoutContent];
  const hasOnlyText = content.length === 1 && node.childElementCount === 0;
  if (hasOnlyText) return [indent + startTag + content[0]!.trim() + endTag];
  return [indent + startTag, ...content, indent + endTag];
}
