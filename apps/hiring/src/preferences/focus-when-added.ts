import { type RefObject, useEffect, useRef } from 'react';

/**
 * Moves the focus to a field that the user has just added. If the element isn't a field, the first
 * field in it gets the focus.
 */
export function useFocusWhenAdded<Field extends HTMLElement>(
  isAdded: boolean,
): RefObject<Field | null> {
  const place = useRef<Field>(null);
  useEffect(() => {
    if (!isAdded) return undefined;
    // Waits until the element around the field is rendered, which happens before the next frame.
    const frame = requestAnimationFrame(() => {
      const { current } = place;
      (current?.querySelector<HTMLElement>('input, select, textarea') ?? current)?.focus();
    });
    return () => cancelAnimationFrame(frame);
  }, [isAdded]);
  return place;
}
