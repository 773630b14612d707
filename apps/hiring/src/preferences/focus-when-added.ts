import { type RefObject, useEffect, useRef } from 'react';

/** For the field of what somebody has just added, or what its fields stand in: they fill in the first one next. */
export function useFocusWhenAdded<Field extends HTMLElement>(isAdded: boolean): RefObject<Field | null> {
  const place = useRef<Field>(null);
  useEffect(() => {
    if (!isAdded) return undefined;
    // The element around the field draws itself before the next frame.
    const frame = requestAnimationFrame(() => {
      const { current } = place;
      (current?.querySelector<HTMLElement>('input, select, textarea') ?? current)?.focus();
    });
    return () => cancelAnimationFrame(frame);
  }, [isAdded]);
  return place;
}
