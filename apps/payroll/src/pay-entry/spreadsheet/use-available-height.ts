import { scrollerOf } from '@vandrel/framework/scroller';
import { type RefObject, useLayoutEffect, useState } from 'react';

const LEAST = 320;

/** How high an element may be so that what stands below it is in sight, too: it scrolls by itself, and the page need not. */
export function useAvailableHeight(place: RefObject<HTMLElement | null>): number {
  const [height, setHeight] = useState(LEAST);
  useLayoutEffect(() => {
    const element = place.current!;
    const section = element.parentElement!;
    const measure = () => {
      const scroller = scrollerOf(element);
      const { top, bottom } = element.getBoundingClientRect();
      const below = section.lastElementChild!.getBoundingClientRect().bottom - bottom;
      const air = Number.parseFloat(getComputedStyle(section.closest('main') ?? section).paddingBlockEnd);
      setHeight(Math.max(LEAST, Math.floor(window.innerHeight - top - scroller.scrollTop - below - air)));
    };
    // What stands above it may grow: messages, a second line of tools.
    const observer = new ResizeObserver(measure);
    for (const one of [document.documentElement, section.parentElement!, section, section.firstElementChild!]) observer.observe(one);
    return () => observer.disconnect();
  }, [place]);
  return height;
}
