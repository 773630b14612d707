/** What can act as a trigger or take the focus. */
export const FOCUSABLE_ELEMENTS = [
  'zrt-button',
  'button',
  'a[href]',
  'input',
  'select',
  'textarea',
  'summary',
  'dialog[open]',
  '[role="button"]',
  '[tabindex]',
];

/** Where callers place the trigger of a popup, tooltip or menu. */
export const TRIGGER_SLOT = '[slot="trigger"]';

const widgetRoles = ['button', 'link', 'checkbox', 'radio', 'switch', 'tab', 'option', 'menuitem', 'menuitemcheckbox', 'menuitemradio'];
const INTERACTIVE = [
  'zrt-button',
  'button',
  'a[href]',
  'input:not([type="hidden"])',
  'select',
  'textarea',
  'summary',
  '[contenteditable=""]',
  '[contenteditable="true"]',
  ...widgetRoles.map((role) => `[role="${role}"]`),
].join();

const hostOf = (node: Node) => {
  const root = node.getRootNode();
  return root instanceof ShadowRoot ? root.host : null;
};

/** An element that names a slot which nobody offers is nowhere on the page. */
export const hasMissingSlot = (element: Element) => element.hasAttribute('slot') && element.slot !== '' && !element.assignedSlot;

/** The parent in the composed tree; slots count as parents only when shadow boundaries are crossed. */
export function parentOf(element: Element, crossShadowBoundaries = false): Element | null {
  if (!element.isConnected || hasMissingSlot(element)) return null;
  return (crossShadowBoundaries && element.assignedSlot) || element.parentElement || hostOf(element);
}

/** The element and what encloses it, through slots and shadow roots, nearest first. */
export function ancestors(element: Element): Element[] {
  const found: Element[] = [];
  for (let at: Element | null = element; at; at = at.assignedSlot ?? at.parentElement ?? hostOf(at)) found.push(at);
  return found;
}

/** The nearest match at or above the element, going on from the top of a shadow tree to its host. */
export function closest<E extends Element = HTMLElement>(element: Element, selector: string): E | null {
  for (let at: Element | null = element; at; at = hostOf(at)) {
    const match = at.closest<E>(selector);
    if (match) return match;
  }
  return null;
}

/** The nearest of the given elements at or above the element. */
export const closestElementFrom = (elements: readonly Element[], element: Element) =>
  ancestors(element).find((ancestor) => elements.includes(ancestor)) ?? null;

/** The outermost match at or above the element. */
export const farthest = (element: Element, selector: string) =>
  ancestors(element).findLast((ancestor) => ancestor.matches(selector)) ?? null;

/** The nearest control at or above the element that a person can operate. */
export const closestInteractive = (element: Element) =>
  (ancestors(element).find((ancestor) => ancestor.matches(INTERACTIVE)) as HTMLElement | undefined) ?? null;

/** Whether a key pressed there writes or moves the cursor. */
export const isTextControl = (target: EventTarget | undefined) =>
  target instanceof HTMLElement &&
  (target.isContentEditable ||
    target.matches('select, textarea, input:not([type="checkbox"], [type="file"], [type="button"], [type="submit"], [type="reset"])'));

/** Whether the element is the boundary or lies in it, shadow roots and slots included. */
export const within = (element: Element, boundary: Element) => ancestors(element).includes(boundary);
/** The same without the boundary itself. */
export const inside = (element: Element, boundary: Element) => element !== boundary && within(element, boundary);
export const isAncestorOf = (ancestor: Element, element: Element) => inside(element, ancestor);
export const isDirectChildOf = (parent: Node, node: Node) => node.parentNode === parent;
export const related = (a: Node, b: Node) => a.contains(b) || b.contains(a);

/** The first match in the node's own tree, then in the tree around its host, and so on out to the document. */
export function shadowQuerySelector<E extends Element = HTMLElement>(node: Node, selector: string): E | null {
  const root = node.getRootNode();
  if (!(root instanceof Document || root instanceof ShadowRoot)) return null;
  return root.querySelector<E>(selector) ?? (root instanceof ShadowRoot ? shadowQuerySelector<E>(root.host, selector) : null);
}

export const elementById = (node: Node, id: string) => shadowQuerySelector(node, `#${CSS.escape(id)}`);

/** The matches below the element, which the selector may name as `:scope`. */
export const scopedSelectorAll = <E extends Element = HTMLElement>(element: Element, selector: string): E[] => [
  ...element.querySelectorAll<E>(selector),
];

/** The matches below the element, then those among what its slots show, then the element itself. */
export function inclusiveQuerySelectorAll<E extends Element = HTMLElement>(element: Element | ShadowRoot, selector: string): E[] {
  const slotted = [...element.querySelectorAll('slot')].flatMap((slot) => {
    const assigned = slot.assignedElements({ flatten: true });
    return slot.matches(selector) ? (assigned as E[]) : assigned.flatMap((child) => inclusiveQuerySelectorAll<E>(child, selector));
  });
  const itself = element instanceof Element && element.matches(selector) ? [element as E] : [];
  return [...element.querySelectorAll<E>(selector), ...slotted, ...itself];
}

/** The first control under the host that stands in the trigger's slot or in an element that does. */
export function getTriggerElement(host: Element, slotSelector = TRIGGER_SLOT): HTMLElement | null {
  return host.querySelector<HTMLElement>(FOCUSABLE_ELEMENTS.flatMap((entry) => [entry + slotSelector, `${slotSelector} ${entry}`]).join());
}

/** The element's position below the root, as child indexes joined by dots; it outlives the element's removal. */
export function toPath(element: Element, root: Element): string {
  const indexes: number[] = [];
  for (let at: Element | null = element; at?.isConnected && at !== root; at = parentOf(at)) {
    indexes.unshift([...(at.parentNode?.children ?? [])].indexOf(at));
  }
  return indexes.join('.');
}
