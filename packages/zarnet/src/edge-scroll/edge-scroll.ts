import { isScrollable } from '../component-utils/visibility';

const SCROLL_DISTANCE = 30;

/**
 * Scrolls one step if the pointer is near an edge of the window or of a scrolling element below it.
 * Called for each move of the pointer.
 */
export function possiblyScroll(x: number, y: number, under: readonly Element[]): void {
  const { clientWidth, clientHeight } = document.documentElement;
  scroll(window, { top: 0, left: 0, right: clientWidth, bottom: clientHeight }, x, y);
  for (const element of under) {
    if (element !== document.scrollingElement && isScrollable(element))
      scroll(element, element.getBoundingClientRect(), x, y);
  }
}

type Edges = Pick<DOMRect, 'top' | 'left' | 'right' | 'bottom'>;

function scroll(
  region: Window | Element,
  { top, left, right, bottom }: Edges,
  x: number,
  y: number,
) {
  region.scrollBy({ left: step(x, left, right), top: step(y, top, bottom), behavior: 'instant' });
}

function step(at: number, start: number, end: number) {
  if (at + SCROLL_DISTANCE >= end) return SCROLL_DISTANCE;
  return at - SCROLL_DISTANCE <= start ? -SCROLL_DISTANCE : 0;
}
