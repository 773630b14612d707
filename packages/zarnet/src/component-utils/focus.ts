import { ancestors, FOCUSABLE_ELEMENTS, hasMissingSlot, parentOf, toPath } from './tree';
import { disabled, isDimensioned, isStyleVisible, visible } from './visibility';

const cacheDomLocated = new Map<Element, boolean>();
/**
 * A cache of `isFocusable`. Delete an element's entry if you change whether it is focusable and
 * check it again at once.
 */
export const cacheFocusable = new Map<Element, boolean>();
let clearing = false;

/** Clears the caches after the current task. Until then, repeated checks get the same results. */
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

/**
 * Returns whether an element and all its ancestors are available to the user: not hidden, disabled
 * or inert.
 */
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
    const canHaveFocus = element.matches(
      '[tabindex], button, input, select, textarea, a[href], dialog[open]',
    );
    focusable = canHaveFocus && isDimensioned(element) && isDOMLocated(element);
    cacheFocusable.set(element, focusable);
  }
  return focusable;
}

export const isSelfOrAncestorsFocusable = (element: Element) =>
  ancestors(element).some(isFocusable);

/** Returns the children as the user sees them, including those in shadow roots and slots. */
function drawnChildren(element: Element): Element[] {
  if (element.shadowRoot) return [...element.shadowRoot.children];
  const assigned = element instanceof HTMLSlotElement ? element.assignedElements() : [];
  return assigned.length > 0 ? assigned : [...element.children];
}

/**
 * Returns the focusable elements below an element, in order. Focusable elements inside another one
 * are left out.
 */
export function focusableWithin(element: Element): Set<Element> {
  return new Set(
    drawnChildren(element).flatMap((child) =>
      isFocusable(child) ? [child] : [...focusableWithin(child)],
    ),
  );
}

const firstFocusable = (element: Element): Element | null =>
  isFocusable(element) ? element : focusableInChildren(drawnChildren(element), 0);

/**
 * Returns the first focusable element at or after the child with this index, or else the closest
 * one before it.
 */
export function focusableInChildren(children: readonly Element[], index: number): Element | null {
  for (const child of [...children.slice(index), ...children.slice(0, index).reverse()]) {
    const found = firstFocusable(child);
    if (found) return found;
  }
  return null;
}

/**
 * Returns the next focusable element, starting at the child with this index and continuing in the
 * ancestors.
 */
export function nextFocusableElement(element: Element, index = 0): Element | null {
  const found = focusableInChildren([...element.children], index);
  if (found) return found;
  const parent = parentOf(element);
  if (!parent) return null;
  const siblings = [...(element.parentNode?.children ?? [])];
  return nextFocusableElement(parent, siblings.indexOf(element));
}

/** Returns the usable controls below an element. Controls inside another control are left out. */
function outermostControls(root: Element): HTMLElement[] {
  let outer: Element | undefined;
  return [...root.querySelectorAll<HTMLElement>(FOCUSABLE_ELEMENTS.join())].filter((control) => {
    if (outer?.contains(control)) return false;
    outer = control;
    return !disabled(control) && visible(control);
  });
}

/**
 * Returns the element that should get the focus when this one is removed. With `exclusive`, its
 * descendants are removed, too.
 */
export function getNextFocusable(element: Element, exclusive = false): HTMLElement {
  const isRemoved = (control: Element) =>
    exclusive ? element.contains(control) : control === element;
  let root = element.parentElement;
  while (root) {
    const controls = outermostControls(root);
    const firstRemoved = controls.findIndex(isRemoved);
    const lastRemoved = controls.findLastIndex(isRemoved);
    const next = controls[lastRemoved + 1] ?? controls[firstRemoved - 1];
    if (next) return next;
    // Without another control, the element itself keeps the focus.
    if (!exclusive && controls[firstRemoved]) return controls[firstRemoved];
    root = root === document.body ? null : root.parentElement;
  }
  return document.body;
}

/** Returns the element that has the focus, even inside shadow roots, or null if there is none. */
export function activeElement(): HTMLElement | null {
  let active = document.activeElement;
  while (active?.shadowRoot?.activeElement) active = active.shadowRoot.activeElement;
  return active === document.body ? null : (active as HTMLElement | null);
}

/**
 * Focuses an element and makes sure that a `focusin` event is fired. Browsers don't always fire it
 * when a script sets the focus.
 */
export function focus(element: HTMLElement, options?: FocusOptions): void {
  let hasFired = false;
  const onFocusin = () => {
    hasFired = true;
  };
  element.addEventListener('focusin', onFocusin);
  element.focus(options);
  element.removeEventListener('focusin', onFocusin);
  if (!hasFired) element.dispatchEvent(new FocusEvent('focusin'));
}
export const setFocus = (element: Element) => focus(element as HTMLElement);

/**
 * Follows a path from `toPath` as far as its elements still exist. Returns the last one found, and
 * the index of the last step.
 */
export function deepestDOMLocatedFromPath(
  path: string,
  root: Element,
): [element: Element | null, index: number] {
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

/**
 * Stores the path of an element and its focus boundary. They are still known after the element was
 * removed, so that the focus can be restored.
 */
export const setPath = (element: Element, path: string) => paths.set(element, path);
export const getPath = (element: Element) => paths.get(element) ?? '';
export const findFocusBoundary = (element: Element) =>
  ancestors(element).find((ancestor) => ancestor.matches('[data-focus-boundary]')) ?? null;
export const setFocusBoundary = (element: Element) =>
  boundaries.set(element, findFocusBoundary(element));
export const getFocusBoundary = (element: Element) => boundaries.get(element) ?? null;

/**
 * Remembers the focused element before a dialog or similar opens. The returned function restores
 * the focus, or focuses the closest element if it is gone. It does nothing if another element has
 * the focus. `region` is the opened element, if it is only hidden when it closes.
 */
export function rememberFocus(region?: Element): () => void {
  const opener = activeElement();
  if (!opener) return () => undefined;
  // Starts at the host in the document, because paths don't include elements in shadow roots.
  const path = toPath(document.activeElement!, document.body);
  return () => {
    // A hidden element keeps the focus until the next rendering, so the focus is removed here.
    if (region?.contains(document.activeElement)) activeElement()?.blur();
    queueMicrotask(() => {
      if (activeElement()) return;
      const [place, index] = deepestDOMLocatedFromPath(path, document.body);
      const next = isFocusable(opener) ? opener : place && nextFocusableElement(place, index);
      if (next) setFocus(next);
    });
  };
}
