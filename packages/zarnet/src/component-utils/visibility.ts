import { ancestors, hasMissingSlot } from './tree';

export function isStyleVisible(element: Element): boolean {
  const { display, visibility } = getComputedStyle(element);
  return display !== 'none' && visibility === 'visible';
}

export function isDimensioned(element: Element): boolean {
  const { width, height } = element.getBoundingClientRect();
  return width > 0 && height > 0;
}

/** Returns whether an element is rendered, even if it is scrolled out of view. */
export function visible(element: Element): boolean {
  if (hasMissingSlot(element) || element.getBoundingClientRect().right < 0) return false;
  return isStyleVisible(element) && Number.parseFloat(getComputedStyle(element).opacity) > 0;
}

export function isScrollable(element: Element): boolean {
  if (element.scrollHeight <= element.clientHeight) return false;
  const { overflow, overflowX, overflowY } = getComputedStyle(element);
  return /auto|scroll/.test(`${overflow} ${overflowX} ${overflowY}`);
}

export function getScrollableAncestor(element: Element | null): Element | null {
  for (let at = element; at; ) {
    if (isScrollable(at)) return at;
    const root = at.getRootNode();
    at = at.parentElement ?? (root instanceof ShadowRoot ? root.host : null);
  }
  return null;
}

/**
 * Returns whether an element is rendered and fully visible in all scrolling containers around it.
 */
export function isVisible(element: Element): boolean {
  if (!visible(element) || !isDimensioned(element)) return false;
  const { top, bottom } = element.getBoundingClientRect();
  return ancestors(element)
    .slice(1)
    .filter(isScrollable)
    .every((region) => {
      const isWindow = region === document.documentElement;
      const regionTop = isWindow ? 0 : region.getBoundingClientRect().top + region.clientTop;
      const regionBottom = regionTop + region.clientHeight;
      // Tolerates one pixel, because positions can be fractions of a pixel.
      return top >= regionTop - 1 && bottom <= regionBottom + 1;
    });
}

export const disabled = (element: Element) =>
  element.hasAttribute('disabled') || element.getAttribute('aria-disabled') === 'true';
export const isNotDisabled = (element: Element) => !disabled(element);

export function isTouchDevice(): boolean {
  const queries = ['', '-webkit-', '-moz-', '-o-', '-ms-'].map(
    (prefix) => `(${prefix}touch-enabled)`,
  );
  return 'ontouchstart' in window || matchMedia([...queries, '(heartz)'].join()).matches;
}
