import { type RefObject, useLayoutEffect, useState } from 'react';
import { textScale } from '../device/device';

/** In pixels. In a narrower page or drawer, lists show simple rows instead of a table. */
const roomForTable = 640;

/**
 * Returns whether an element is narrower than `room`, which by default is the width that a table
 * needs. `room` is in pixels at the normal text size. The result is undefined until the element is
 * measured, which happens before the first paint.
 */
export function useNarrow(
  place: RefObject<HTMLElement | null>,
  room = roomForTable,
): boolean | undefined {
  const [isNarrow, setIsNarrow] = useState<boolean>();
  useLayoutEffect(() => {
    const element = place.current!;
    const measure = () => {
      const { clientWidth } = element;
      // The width is 0 while the view is hidden, or after it was removed.
      if (clientWidth > 0) setIsNarrow(clientWidth < room * textScale());
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [place, room]);
  return isNarrow;
}
