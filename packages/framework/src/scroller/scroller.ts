/** The element that scrolls another one, even if there is nothing to scroll yet. */
export function scrollerOf(element: Element | null): Element {
  for (let at = element?.parentElement; at; at = at.parentElement) if (/auto|scroll/.test(getComputedStyle(at).overflowY)) return at;
  return document.documentElement;
}

/** Whether it is the page itself that scrolls, and not something in it. */
export const isPage = (scroller: Element | null): boolean => scroller === document.documentElement;
