/** Elements that can be a trigger or have the focus. */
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

/** The slot for the button that opens a popup, tooltip or menu. */
export const TRIGGER_SLOT = '[slot="trigger"]';

const widgetRoles = [
  'button',
  'link',
  'checkbox',
  'radio',
  'switch',
  'tab',
  'option',
  'menuitem',
  'menuitemcheckbox',
  'menuitemradio',
];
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

/** Returns whether an element names a slot that doesn't exist. Such an element isn't rendered. */
export const hasMissingSlot = (element: Element) =>
  element.hasAttribute('slot') && element.slot !== '' && !element.assignedSlot;

/**
 * Returns the parent element, or the host if the parent is a shadow root. Slots count as parents
 * only if `crossShadowBoundaries` is set.
 */
export function parentOf(element: Element, crossShadowBoundaries = false): Element | null {
  if (!element.isConnected || hasMissingSlot(element)) return null;
  return (
    (crossShadowBoundaries && element.assignedSlot) || element.parentElement || hostOf(element)
  );
}

/**
 * Returns the element and all its ancestors, the closest first, including slots and hosts of shadow
 * roots.
 */
export function ancestors(element: Element): Element[] {
  const found: Element[] = [];
  for (let at: Element | null = element; at; at = at.assignedSlot ?? at.parentElement ?? hostOf(at))
    found.push(at);
  return found;
}

/** Like `Element.closest`, but also continues outside of shadow roots. */
export function closest<E extends Element = HTMLElement>(
  element: Element,
  selector: string,
): E | null {
  for (let at: Element | null = element; at; at = hostOf(at)) {
    const match = at.closest<E>(selector);
    if (match) return match;
  }
  return null;
}

/** Returns the closest of the given elements that is the element itself or an ancestor. */
export const closestElementFrom = (elements: readonly Element[], element: Element) =>
  ancestors(element).find((ancestor) => elements.includes(ancestor)) ?? null;

/** Returns the outermost element that matches: the element itself or an ancestor. */
export const farthest = (element: Element, selector: string) =>
  ancestors(element).findLast((ancestor) => ancestor.matches(selector)) ?? null;

/** Returns the closest control that users can operate: the element itself or an ancestor. */
export function closestInteractive(element: Element): HTMLElement | null {
  const control = ancestors(element).find((ancestor) => ancestor.matches(INTERACTIVE));
  return (control as HTMLElement | undefined) ?? null;
}

/** Returns whether keys in this element enter text or move the cursor. */
export const isTextControl = (target: EventTarget | undefined) =>
  target instanceof HTMLElement &&
  (target.isContentEditable ||
    target.matches(
      'select, textarea, input:not([type="checkbox"], [type="file"], [type="button"], [type="submit"], [type="reset"])',
    ));

/** Returns whether an element is the boundary or is inside it, including shadow roots and slots. */
export const within = (element: Element, boundary: Element) =>
  ancestors(element).includes(boundary);
/** Like `within`, but returns false for the boundary itself. */
export const inside = (element: Element, boundary: Element) =>
  element !== boundary && within(element, boundary);
export const isAncestorOf = (ancestor: Element, element: Element) => inside(element, ancestor);
export const isDirectChildOf = (parent: Node, node: Node) => node.parentNode === parent;
export const related = (a: Node, b: Node) => a.contains(b) || b.contains(a);

/**
 * Returns the first match in the node's own shadow root or document. If there is none, it continues
 * in the surrounding ones.
 */
export function shadowQuerySelector<E extends Element = HTMLElement>(
  node: Node,
  selector: string,
): E | null {
  const root = node.getRootNode();
  if (!(root instanceof Document || root instanceof ShadowRoot)) return null;
  const match = root.querySelector<E>(selector);
  if (match || root instanceof Document) return match;
  return shadowQuerySelector<E>(root.host, selector);
}

export const elementById = (node: Node, id: string) =>
  shadowQuerySelector(node, `#${CSS.escape(id)}`);

/** Returns all matches below the element. The selector can use `:scope` for the element. */
export const scopedSelectorAll = <E extends Element = HTMLElement>(
  element: Element,
  selector: string,
): E[] => [...element.querySelectorAll<E>(selector)];

/**
 * Returns the matches below the element, then those in its slots, and then the element itself if it
 * matches.
 */
export function inclusiveQuerySelectorAll<E extends Element = HTMLElement>(
  element: Element | ShadowRoot,
  selector: string,
): E[] {
  const slotted = [...element.querySelectorAll('slot')].flatMap((slot) => {
    const assigned = slot.assignedElements({ flatten: true });
    return slot.matches(selector)
      ? (assigned as E[])
      : assigned.flatMap((child) => inclusiveQuerySelectorAll<E>(child, selector));
  });
  const itself = element instanceof Element && element.matches(selector) ? [element as E] : [];
  return [...element.querySelectorAll<E>(selector), ...slotted, ...itself];
}

/** Returns the first control in the trigger slot of the host. */
export function getTriggerElement(host: Element, slotSelector = TRIGGER_SLOT): HTMLElement | null {
  const selectors = FOCUSABLE_ELEMENTS.flatMap((control) => [
    `${control}${slotSelector}`,
    `${slotSelector} ${control}`,
  ]);
  return host.querySelector<HTMLElement>(selectors.join());
}

/**
 * Returns the position of an element below the root as child indexes, such as "0.2.1". It can still
 * be used when the element is removed.
 */
export function toPath(element: Element, root: Element): string {
  const indexes: number[] = [];
  for (let at: Element | null = element; at?.isConnected && at !== root; at = parentOf(at)) {
    indexes.unshift([...(at.parentNode?.children ?? [])].indexOf(at));
  }
  return indexes.join('.');
}
