import { once } from 'es-toolkit';

/** What a browser's translator has put in the place of a text, which its view still holds. */
const standIns = new WeakMap<Node, ChildNode>();

/** There the translator finds it as any new one. */
const bringBack = (text: Node) => standIns.get(text)?.replaceWith(text);

/** Views fail where they move or drop a text that is gone. */
const bringBackFirst = once(() => {
  for (const name of ['appendChild', 'insertBefore', 'removeChild'] as const) {
    const native: (...nodes: any[]) => any = Node.prototype[name];
    Node.prototype[name] = function (this: Node, ...nodes: any[]) {
      nodes.forEach(bringBack);
      return native.apply(this, nodes);
    };
  }
});

/** Whoever has the page translated would go on reading the first amount: a text that changes comes back. */
export function followTranslators(): void {
  const changes = new MutationObserver((records) => {
    for (const { target } of records) bringBack(target);
  });
  new MutationObserver((records) => {
    for (const { removedNodes, addedNodes, previousSibling } of records) {
      const [text, standIn] = [removedNodes[0], addedNodes[0] ?? previousSibling];
      if (!(text instanceof Text) || text.isConnected || !(standIn instanceof HTMLFontElement)) continue;
      standIns.set(text, standIn);
      changes.observe(text, { characterData: true });
      bringBackFirst();
    }
  }).observe(document, { subtree: true, childList: true });
}
