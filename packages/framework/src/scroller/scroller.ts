/**
 * Returns the element that scrolls the given one, even if its content isn't long enough to scroll
 * yet.
 */
export function scrollerOf(element: Element | null): Element {
  for (let at = element?.parentElement; at; at = at.parentElement)
    if (/auto|scroll/.test(getComputedStyle(at).overflowY)) return at;
  return document.documentElement;
}

/** Returns whether the whole page scrolls, and not an element in it. */
export const isPage = (scroller: Element | null): boolean => scroller === document.documentElement;
