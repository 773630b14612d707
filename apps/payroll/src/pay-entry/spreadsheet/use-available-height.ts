import { scrollerOf } from '@vandrel/framework/scroller';
import { type RefObject, useLayoutEffect, useState } from 'react';

const LEAST = 320;

/**
 * Returns the height an element can have so that the content below it stays visible. The element
 * then scrolls, and the page doesn't.
 */
export function useAvailableHeight(place: RefObject<HTMLElement | null>): number {
  const [height, setHeight] = useState(LEAST);
  useLayoutEffect(() => {
    const element = place.current!;
    const section = element.parentElement!;
    const measure = () => {
      const scroller = scrollerOf(element);
      const { top, bottom } = element.getBoundingClientRect();
      const below = section.lastElementChild!.getBoundingClientRect().bottom - bottom;
      const air = Number.parseFloat(
        getComputedStyle(section.closest('main') ?? section).paddingBlockEnd,
      );
      setHeight(
        Math.max(LEAST, Math.floor(window.innerHeight - top - scroller.scrollTop - below - air)),
      );
    };
    // The content above may grow, for example with messages.
    const observer = new ResizeObserver(measure);
    for (const one of [
      document.documentElement,
      section.parentElement!,
      section,
      section.firstElementChild!,
    ])
      observer.observe(one);
    return () => observer.disconnect();
  }, [place]);
  return height;
}
