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
  const left = useRef<number>(undefined);
  useLayoutEffect(() => {
    const scroller = scrollerOf(place.current);
    if (page) {
      scroller.scrollTo({ top: 0 });
      return undefined;
    }
    if (left.current !== undefined) scroller.scrollTo({ top: left.current });
    const note = () => {
      left.current = scroller.scrollTop;
    };
    note();
    scroller.addEventListener('scroll', note, { passive: true });
    return () => scroller.removeEventListener('scroll', note);
  }, [place, page]);
}
