import { scrollerOf } from '@vandrel/framework/scroller';
import { type RefObject, useLayoutEffect, useRef } from 'react';

/**
 * Scrolls each new `page` to its top. When the user returns to the first page, its scroll position
 * is restored.
 */
export function useScrollRestoration(
  place: RefObject<Element | null>,
  page: string | undefined,
): void {
  const lastTop = useRef<number>(undefined);
  useLayoutEffect(() => {
    const scroller = scrollerOf(place.current);
    if (page) {
      scroller.scrollTo({ top: 0 });
      return undefined;
    }
    if (lastTop.current !== undefined) scroller.scrollTo({ top: lastTop.current });
    const keepTop = () => {
      lastTop.current = scroller.scrollTop;
    };
    keepTop();
    scroller.addEventListener('scroll', keepTop, { passive: true });
    return () => scroller.removeEventListener('scroll', keepTop);
  }, [place, page]);
}
