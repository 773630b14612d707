/** What an element held before a translator changed it, which its view still goes by. */
interface Original {
  parent: ParentNode;
  nodes: ChildNode[];
  /** Of those, the ones that are gone. */
  gone: Set<Node>;
  /** What the others said that say something else now. */
  words: Map<Text, { own: string; translated: string }>;
  standIns: ChildNode[];
}

/** By each of its nodes that is gone or says something else. */
const originals = new WeakMap<Node, Original>();

/** With all beside it, whose order and words may have changed, too. The translator finds them there as any new ones. */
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
    // Its view has dropped it since.
    if (!isThere && !gone.has(node)) continue;
    const follows = !last || last.compareDocumentPosition(node) & Node.DOCUMENT_POSITION_FOLLOWING;
    if (!isThere || !follows) last ? last.after(node) : parent.prepend(node);
    last = node;
  }
}

let isTranslated = false;

/** Views fail where they move or drop a text that is gone. */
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

/** What each element held that a text was taken out of, if only for a moment, and what texts said before they got other words meanwhile. */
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
    nodes?.splice(end! - addedNodes.length, addedNodes.length, ...(removedNodes as NodeListOf<ChildNode>));
  }
  return { held, said };
}

/**
 * Whoever has the page translated would go on reading the first amount. Chrome puts an element in the place of each text, Safari another
 * text; Firefox joins neighbours into one, and drops what has come since it asked for the translation. What was there comes back when its view
 * changes any of it. What views drop themselves they never change again.
 */
export function followTranslators(): void {
  const changes = new MutationObserver((records) => {
    for (const { target } of records) bringBack(target);
  });
  new MutationObserver((records) => {
    const { held, said } = readChanges(records);
    for (const [parent, nodes] of held) {
      // What somebody writes there is theirs.
      if (!(parent instanceof HTMLElement) || !parent.isConnected || parent.isContentEditable) continue;
      const standIns = Array.from(parent.childNodes).filter((node) => !nodes.includes(node));
      const gone = new Set<Node>(nodes.filter((node) => !node.isConnected));
      const reworded = nodes.filter((node): node is Text => said.has(node) && !gone.has(node));
      const words = new Map(reworded.map((text) => [text, { own: said.get(text)!, translated: text.data }]));
      const original = { parent, nodes, gone, words, standIns };
      const isReplaced = standIns.some((node) => node instanceof Text || node instanceof HTMLFontElement);
      if (!reworded.length && !(gone.size && (isReplaced || isTranslated))) continue;
      for (const node of [...gone, ...reworded]) {
        originals.set(node, original);
        changes.observe(node, { characterData: true });
      }
      bringBackFirst();
    }
  }).observe(document, { subtree: true, childList: true, characterDataOldValue: true });
}
