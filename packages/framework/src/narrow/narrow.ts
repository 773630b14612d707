import { type RefObject, useLayoutEffect, useState } from 'react';
import { textScale } from '../device/device';

/** Below this width rows stand in place of a table, in a drawer as on a phone. */
const roomForTable = 640;

/**
 * Whether there is no room for a table, or for what needs another width: in pixels, where nobody has enlarged the text. Undefined
 * until it has been measured, before anybody sees it.
 */
export function useNarrow(place: RefObject<HTMLElement | null>, room = roomForTable): boolean | undefined {
  const [isNarrow, setIsNarrow] = useState<boolean>();
  useLayoutEffect(() => {
    const element = place.current!;
    const measure = () => {
      const { clientWidth } = element;
      // 0 in a view that is hidden for now, or has just gone.
      if (clientWidth > 0) setIsNarrow(clientWidth < room * textScale());
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [place, room]);
  return isNarrow;
}
