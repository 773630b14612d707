/**
 * The original content of an element before it was translated. Its view still refers to these
 * nodes.
 */
interface Original {
  parent: ParentNode;
  nodes: ChildNode[];
  /** The original nodes that were removed. */
  gone: Set<Node>;
  /** The texts that were changed in place, with their original and translated words. */
  words: Map<Text, { own: string; translated: string }>;
  standIns: ChildNode[];
}

/** The originals by each of their nodes that was removed or changed. */
const originals = new WeakMap<Node, Original>();

/**
 * Restores the original content of the element around a node. The browser's translator then treats
 * it as new text.
 */
function bringBack(changed: Node) {
  const original = originals.get(changed);
  if (!original) return;
  const { parent, nodes, gone, words, standIns } = original;
  for (const node of [...gone, ...words.keys()]) originals.delete(node);
  for (const [text, { own, translated }] of words) if (text.data === translated) text.data = own;
  for (const standIn of standIns) standIn.remove();
  let last: ChildNode | undefined;
  for (const node of nodes) {
    const isThere = node.parentNode === parent;
    // The view has removed this node itself.
    if (!isThere && !gone.has(node)) continue;
    const follows = !last || last.compareDocumentPosition(node) & Node.DOCUMENT_POSITION_FOLLOWING;
    if (!isThere || !follows) last ? last.after(node) : parent.prepend(node);
    last = node;
  }
}

let isTranslated = false;

/**
 * Restores the original text before a view moves or removes it. Otherwise React would fail, because
 * the node is gone.
 */
function bringBackFirst() {
  if (isTranslated) return;
  isTranslated = true;
  for (const name of ['appendChild', 'insertBefore', 'removeChild'] as const) {
    const native: (...nodes: any[]) => any = Node.prototype[name];
    Node.prototype[name] = function (this: Node, ...nodes: any[]) {
      nodes.forEach(bringBack);
      return native.apply(this, nodes);
    };
  }
}

/**
 * Returns the original child nodes of elements from which texts were removed, and the original
 * words of changed texts.
 */
function readChanges(records: MutationRecord[]) {
  const held = new Map<Node, ChildNode[]>();
  const away = new Set<Node>();
  const said = new Map<Node, string>();
  for (const { target, removedNodes, addedNodes, oldValue } of records) {
    for (const node of removedNodes) {
      away.add(node);
      if (node instanceof Text && !held.has(target)) held.set(target, [...target.childNodes]);
    }
    for (const node of addedNodes) away.delete(node);
    if (oldValue !== null && away.has(target) && !said.has(target)) said.set(target, oldValue);
  }
  for (const { target, removedNodes, addedNodes, nextSibling } of records.toReversed()) {
    const nodes = held.get(target);
    const end = nextSibling ? nodes?.indexOf(nextSibling as ChildNode) : nodes?.length;
    nodes?.splice(
      end! - addedNodes.length,
      addedNodes.length,
      ...(removedNodes as NodeListOf<ChildNode>),
    );
  }
  return { held, said };
}

/**
 * Keeps translated pages up to date. Translators replace the texts of a page, so changes by a view
 * wouldn't be visible: users would still see an old amount. Chrome replaces each text by an
 * element, and Safari by another text. Firefox joins neighbouring texts, and drops those that were
 * added after it started. So the original texts are restored when their view changes them.
 */
export function followTranslators(): void {
  const changes = new MutationObserver((records) => {
    for (const { target } of records) bringBack(target);
  });
  new MutationObserver((records) => {
    const { held, said } = readChanges(records);
    for (const [parent, nodes] of held) {
      // Doesn't restore text that the user edits.
      if (!(parent instanceof HTMLElement) || !parent.isConnected || parent.isContentEditable)
        continue;
      const standIns = Array.from(parent.childNodes).filter((node) => !nodes.includes(node));
      const gone = new Set<Node>(nodes.filter((node) => !node.isConnected));
      const reworded = nodes.filter((node): node is Text => said.has(node) && !gone.has(node));
      const words = new Map(
        reworded.map((text) => [text, { own: said.get(text)!, translated: text.data }]),
      );
      const original = { parent, nodes, gone, words, standIns };
      const isReplaced = standIns.some(
        (node) => node instanceof Text || node instanceof HTMLFontElement,
      );
      if (!reworded.length && !(gone.size && (isReplaced || isTranslated))) continue;
      for (const node of [...gone, ...reworded]) {
        originals.set(node, original);
        changes.observe(node, { characterData: true });
      }
      bringBackFirst();
    }
  }).observe(document, { subtree: true, childList: true, characterDataOldValue: true });
}
