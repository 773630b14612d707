/**
 * The original content of an element before it was translated. Its view still refers to these
 * nodes.
 */
interface Original {
  parent: ParentNode;
  nodes: ChildNode[];
  /** The original nodes that were removed. */
  removed: Set<Node>;
  /** The texts that were changed in place, with their original and translated words. */
  words: Map<Text, { own: string; translated: string }>;
  replacements: ChildNode[];
}

/** The originals by each of their nodes that was removed or changed. */
const originals = new WeakMap<Node, Original>();

/**
 * Restores the original content of the element around a node. The browser's translator then treats
 * it as new text.
 */
function restoreOriginal(changed: Node) {
  const original = originals.get(changed);
  if (!original) return;
  const { parent, nodes, removed, words, replacements } = original;
  for (const node of [...removed, ...words.keys()]) originals.delete(node);
  for (const [text, { own, translated }] of words) if (text.data === translated) text.data = own;
  for (const replacement of replacements) replacement.remove();
  let lastRestored: ChildNode | undefined;
  for (const node of nodes) {
    const isThere = node.parentNode === parent;
    // The view has removed this node itself.
    if (!isThere && !removed.has(node)) continue;
    const follows =
      !lastRestored ||
      lastRestored.compareDocumentPosition(node) & Node.DOCUMENT_POSITION_FOLLOWING;
    const isInPlace = isThere && follows;
    if (!isInPlace && lastRestored) lastRestored.after(node);
    else if (!isInPlace) parent.prepend(node);
    lastRestored = node;
  }
}

let isTranslated = false;

/**
 * Restores the original text before a view moves or removes it. Otherwise React would fail, because
 * the node is gone.
 */
function restoreBeforeChanges() {
  if (isTranslated) return;
  isTranslated = true;
  for (const name of ['appendChild', 'insertBefore', 'removeChild'] as const) {
    const native: (...nodes: any[]) => any = Node.prototype[name];
    Node.prototype[name] = function (this: Node, ...nodes: any[]) {
      nodes.forEach(restoreOriginal);
      return native.apply(this, nodes);
    };
  }
}

/**
 * Returns the original child nodes of elements from which texts were removed, and the original
 * words of changed texts.
 */
function readChanges(records: MutationRecord[]) {
  const originalNodes = new Map<Node, ChildNode[]>();
  const removedNow = new Set<Node>();
  const originalWords = new Map<Node, string>();
  for (const { target, removedNodes, addedNodes, oldValue } of records) {
    for (const node of removedNodes) {
      removedNow.add(node);
      if (node instanceof Text && !originalNodes.has(target))
        originalNodes.set(target, [...target.childNodes]);
    }
    for (const node of addedNodes) removedNow.delete(node);
    if (oldValue !== null && removedNow.has(target) && !originalWords.has(target))
      originalWords.set(target, oldValue);
  }
  for (const { target, removedNodes, addedNodes, nextSibling } of records.toReversed()) {
    const nodes = originalNodes.get(target);
    const end = nextSibling ? nodes?.indexOf(nextSibling as ChildNode) : nodes?.length;
    nodes?.splice(
      end! - addedNodes.length,
      addedNodes.length,
      ...(removedNodes as NodeListOf<ChildNode>),
    );
  }
  return { originalNodes, originalWords };
}

/**
 * Keeps translated pages up to date. Translators replace the texts of a page, so changes by a view
 * wouldn't be visible: users would still see an old amount. Chrome replaces each text by an
 * element, and Safari by another text. Firefox joins neighbouring texts, and drops those that were
 * added after it started. So the original texts are restored when their view changes them.
 */
export function followTranslators(): void {
  const changes = new MutationObserver((records) => {
    for (const { target } of records) restoreOriginal(target);
  });
  new MutationObserver((records) => {
    const { originalNodes, originalWords } = readChanges(records);
    for (const [parent, nodes] of originalNodes) {
      // Doesn't restore text that the user edits.
      if (!(parent instanceof HTMLElement) || !parent.isConnected || parent.isContentEditable)
        continue;
      const replacements = Array.from(parent.childNodes).filter((node) => !nodes.includes(node));
      const removed = new Set<Node>(nodes.filter((node) => !node.isConnected));
      const reworded = nodes.filter(
        (node): node is Text => originalWords.has(node) && !removed.has(node),
      );
      const words = new Map(
        reworded.map((text) => [text, { own: originalWords.get(text)!, translated: text.data }]),
      );
      const original = { parent, nodes, removed, words, replacements };
      const isReplaced = replacements.some(
        (node) => node instanceof Text || node instanceof HTMLFontElement,
      );
      if (!reworded.length && !(removed.size && (isReplaced || isTranslated))) continue;
      for (const node of [...removed, ...reworded]) {
        originals.set(node, original);
        changes.observe(node, { characterData: true });
      }
      restoreBeforeChanges();
    }
  }).observe(document, { subtree: true, childList: true, characterDataOldValue: true });
}
