import { delay } from 'es-toolkit';
import { useEffect, useEffectEvent } from 'react';

/**
 * The second press of a double click was meant for what the first was: it counts for nothing once something else has come in
 * front, or has gone. `front` gives another object after each such change.
 */
export function useDoubleClickGuard(front: () => object): void {
  const current = useEffectEvent(front);
  useEffect(() => {
    let began: object | undefined;
    const hear = (event: MouseEvent) => {
      if (event.detail < 2) began = current();
      if (began === current()) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    };
    window.addEventListener('click', hear, { capture: true });
    return () => window.removeEventListener('click', hear, { capture: true });
  }, []);
}

/** In milliseconds. */
const doubleTap = 600;
/** Resolves once a second tap is no longer part of the first one: until then it may hit a button that has taken the place of another. */
export const afterDoubleTap = (tappedAt: number): Promise<void> => delay(Math.max(0, doubleTap - (performance.now() - tappedAt)));
