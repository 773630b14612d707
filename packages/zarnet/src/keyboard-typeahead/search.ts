import { asSearchText, firstMatchRange } from '@vandrel/core/search-text';
import { focus } from '../component-utils/focus';
import { isAvailable, itemsFrom } from '../keyboard-behavior/keyboard-behavior';

const HIGHLIGHT = 'zrt-typeahead';
let sheet: CSSStyleSheet | undefined;

/** Returns the text nodes of an item, without those of nested items. */
function textNodes(item: Element): Text[] {
  const role = item.getAttribute('role');
  const nested = role ? `[role="${CSS.escape(role)}"]` : item.localName;
  const walker = document.createTreeWalker(
    item,
    NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT,
    (node) => {
      if (node instanceof Text) return NodeFilter.FILTER_ACCEPT;
      return (node as Element).matches(nested) ? NodeFilter.FILTER_REJECT : NodeFilter.FILTER_SKIP;
    },
  );
  const found: Text[] = [];
  while (walker.nextNode()) found.push(walker.currentNode as Text);
  return found;
}

export const textContent = (item: Element) =>
  textNodes(item)
    .map(({ data }) => data)
    .join('')
    .toLocaleLowerCase();

/** Looks for the exact text first, and then ignores accents, because many users don't type them. */
function findBySubstring(items: readonly HTMLElement[], typed: string) {
  const findItem = (hasMatch: (itemText: string) => boolean) =>
    items.find((item) => hasMatch(textContent(item)) && isAvailable(item));
  const exactText = typed.toLocaleLowerCase();
  const textWithoutAccents = asSearchText(typed);
  return (
    findItem((itemText) => itemText.includes(exactText)) ??
    findItem((itemText) => asSearchText(itemText).includes(textWithoutAccents))
  );
}

/**
 * Focuses the next item that contains the typed text. The search begins at `start` and continues at
 * the first item. Returns the index of the item, or -1.
 */
export function focusNextFrom(
  items: readonly HTMLElement[],
  start: number,
  typed: string,
  highlight = false,
): number {
  const match = findBySubstring(itemsFrom(items, start), typed);
  if (!match) return -1;
  focus(match);
  if (highlight) markSubstring(match, typed);
  return items.indexOf(match);
}

/** Highlights the first match in an item until it loses the focus. It doesn't change the DOM. */
export function markSubstring(item: HTMLElement, text: string): void {
  clearPreviousMark();
  const [start, end] = firstMatchRange(textContent(item), text) ?? [];
  if (start === undefined || end === undefined || !('highlights' in CSS)) return;
  const range = new Range();
  /** The number of characters in the earlier text nodes. */
  let passed = 0;
  for (const node of textNodes(item)) {
    const from = start - passed;
    const to = end - passed;
    if (from >= 0 && from < node.length) range.setStart(node, from);
    if (to > 0 && to <= node.length) range.setEnd(node, to);
    passed += node.length;
  }
  styleHighlights(item);
  CSS.highlights.set(HIGHLIGHT, new Highlight(range));
  item.addEventListener('focusout', clearPreviousMark, { once: true });
}

const clearPreviousMark = () => CSS.highlights?.delete(HIGHLIGHT);

/**
 * Adds the highlight styles to the shadow root or document that contains the item, because others
 * don't apply.
 */
function styleHighlights(item: Element) {
  if (!sheet) {
    sheet = new CSSStyleSheet();
    sheet.replaceSync(
      `::highlight(${HIGHLIGHT}) { background: var(--zrt-brand-tint); text-decoration: underline; }`,
    );
  }
  const root = item.getRootNode() as Document | ShadowRoot;
  if (!root.adoptedStyleSheets.includes(sheet)) root.adoptedStyleSheets.push(sheet);
}
