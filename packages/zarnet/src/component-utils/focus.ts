import { ancestors, FOCUSABLE_ELEMENTS, hasMissingSlot, parentOf, toPath } from './tree';
import { disabled, isDimensioned, isStyleVisible, visible } from './visibility';

const cacheDomLocated = new Map<Element, boolean>();
/** Delete an element's entry after changing whether it can take the focus, before asking again. */
export const cacheFocusable = new Map<Element, boolean>();
let clearing = false;

/** One burst of questions sees the same answers; the next one asks afresh. */
function scheduleClearing() {
  if (clearing) return;
  clearing = true;
  queueMicrotask(() => {
    clearing = false;
    cacheDomLocated.clear();
    cacheFocusable.clear();
  });
}

const isLocatedItself = (element: Element) =>
  element.isConnected &&
  !element.matches('[inert], [hidden], [disabled], [aria-hidden="true"], dialog:not([open])') &&
  !hasMissingSlot(element) &&
  isStyleVisible(element);

/** Whether the element and everything around it is there for the user. */
export function isDOMLocated(element: Element): boolean {
  scheduleClearing();
  let located = cacheDomLocated.get(element);
  if (located === undefined) {
    const parent = parentOf(element);
    located = isLocatedItself(element) && (!parent || isDOMLocated(parent));
    cacheDomLocated.set(element, located);
  }
  return located;
}

export function isFocusable(element: Element): boolean {
  scheduleClearing();
  let focusable = cacheFocusable.get(element);
  if (focusable === undefined) {
    const kind = element.matches('[tabindex], button, input, select, textarea, a[href], dialog[open]');
    focusable = kind && isDimensioned(element) && isDOMLocated(element);
    cacheFocusable.set(element, focusable);
  }
  return focusable;
}

export const isSelfOrAncestorsFocusable = (element: Element) => ancestors(element).some(isFocusable);

/** What the user sees as the element's children: shadow trees and slots in place. */
function drawnChildren(element: Element): Element[] {
  if (element.shadowRoot) return [...element.shadowRoot.children];
  const assigned = element instanceof HTMLSlotElement ? element.assignedElements() : [];
  return assigned.length > 0 ? assigned : [...element.children];
}

/** The focusable elements below the element, in order; those inside another one are left out. */
export function focusableWithin(element: Element): Set<Element> {
  return new Set(drawnChildren(element).flatMap((child) => (isFocusable(child) ? [child] : [...focusableWithin(child)])));
}

const firstFocusable = (element: Element): Element | null =>
  isFocusable(element) ? element : focusableInChildren(drawnChildren(element), 0);

/** The first focusable element at or after the child at the index, else the nearest before it. */
export function focusableInChildren(children: readonly Element[], index: number): Element | null {
  for (const child of [...children.slice(index), ...children.slice(0, index).reverse()]) {
    const found = firstFocusable(child);
    if (found) return found;
  }
  return null;
}

/** Searches the element from a child position on, then its parents from the element's own position on. */
export function nextFocusableElement(element: Element, index = 0): Element | null {
  const found = focusableInChildren([...element.children], index);
  if (found) return found;
  const parent = parentOf(element);
  return parent && nextFocusableElement(parent, [...(element.parentNode?.children ?? [])].indexOf(element));
}

/** Where the focus goes when the element goes away; with `exclusive`, everything in it goes too. */
export function getNextFocusable(element: Element, exclusive = false): HTMLElement {
  const selector = FOCUSABLE_ELEMENTS.join();
  for (let root = element.parentElement; root; root = root === document.body ? null : root.parentElement) {
    let outer: Element | undefined;
    const candidates = [...root.querySelectorAll<HTMLElement>(selector)].filter((candidate) => {
      if (outer?.contains(candidate)) return false;
      outer = candidate;
      return !disabled(candidate) && visible(candidate);
    });
    const goes = (candidate: Element) => (exclusive ? element.contains(candidate) : candidate === element);
    const first = candidates.findIndex(goes);
    const last = candidates.findLastIndex(goes);
    const next = candidates[last + 1] ?? candidates[first - 1] ?? (exclusive ? undefined : candidates[first]);
    if (next) return next;
  }
  return document.body;
}

/** What has the focus, inside shadow roots too; null when nothing has. */
export function activeElement(): HTMLElement | null {
  let at = document.activeElement;
  while (at?.shadowRoot?.activeElement) at = at.shadowRoot.activeElement;
  return at === document.body ? null : (at as HTMLElement | null);
}

/** Gives the focus and makes sure that a `focusin` is seen: not every programmatic focus raises one. */
export function focus(element: HTMLElement, options?: FocusOptions): void {
  let seen = false;
  const see = () => {
    seen = true;
  };
  element.addEventListener('focusin', see);
  element.focus(options);
  element.removeEventListener('focusin', see);
  if (!seen) element.dispatchEvent(new FocusEvent('focusin'));
}
export const setFocus = (element: Element) => focus(element as HTMLElement);

/** Walks a path made by `toPath` as far as what it names is still there: the deepest element, and the last index read. */
export function deepestDOMLocatedFromPath(path: string, root: Element): [element: Element | null, index: number] {
  if (!path) return [null, 0];
  let element = root;
  let index = 0;
  for (index of path.split('.').map(Number)) {
    const child = element.children[index];
    if (!child || !isDOMLocated(child)) break;
    element = child;
  }
  return [element, index];
}

const paths = new WeakMap<Element, string>();
const boundaries = new WeakMap<Element, Element | null>();

/** An element's path and focus boundary are remembered beyond its removal, so that focus can be recovered. */
export const setPath = (element: Element, path: string) => paths.set(element, path);
export const getPath = (element: Element) => paths.get(element) ?? '';
export const findFocusBoundary = (element: Element) =>
  ancestors(element).find((ancestor) => ancestor.matches('[data-focus-boundary]')) ?? null;
export const setFocusBoundary = (element: Element) => boundaries.set(element, findFocusBoundary(element));
export const getFocusBoundary = (element: Element) => boundaries.get(element) ?? null;

/**
 * Remembers who has the focus before something opens that takes it. The answer gives it back, or to the control nearest to
 * where it was, unless somebody has it by then. `region`: what opens, if it is only hidden afterwards.
 */
export function rememberFocus(region?: Element): () => void {
  const opener = activeElement();
  if (!opener) return () => undefined;
  // From the light tree: a path does not lead into shadow roots.
  const path = toPath(document.activeElement!, document.body);
  return () => {
    // What has been hidden keeps the focus until the page is drawn again.
    if (region?.contains(document.activeElement)) activeElement()?.blur();
    queueMicrotask(() => {
      if (activeElement()) return;
      const [place, index] = deepestDOMLocatedFromPath(path, document.body);
      const next = isFocusable(opener) ? opener : place && nextFocusableElement(place, index);
      if (next) setFocus(next);
    });
  };
}
