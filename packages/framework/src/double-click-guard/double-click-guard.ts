import { delay } from 'es-toolkit';
import { useEffect, useEffectEvent } from 'react';

/** In milliseconds. */
const doubleTap = 600;
/** In pixels: a thumb doesn't come down twice on the same spot. */
const sameSpot = 30;

type Press = MouseEvent | { nativeEvent: MouseEvent };
let latest: { press: MouseEvent; isSecond: boolean } | undefined;

/**
 * Whether it was the second press of a double click. Browsers count the clicks of a mouse, but not a phone's taps: each is a first one to
 * them.
 */
export function isSecondPress(event: Press): boolean {
  const press = 'nativeEvent' in event ? event.nativeEvent : event;
  if (latest?.press !== press) latest = { press, isSecond: press.detail > 1 || isSecondTap(press, latest?.press) };
  return latest.isSecond;
}

function isSecondTap(press: MouseEvent, before: MouseEvent | undefined): boolean {
  if (!before || press.detail !== 1 || (press as PointerEvent).pointerType === 'mouse') return false;
  const distance = Math.hypot(press.clientX - before.clientX, press.clientY - before.clientY);
  return press.timeStamp - before.timeStamp < doubleTap && distance < sameSpot;
}

// From the start: the first tap may be what brings the first question.
globalThis.window?.addEventListener('click', isSecondPress, { capture: true });

/**
 * For a button whose place another one takes at once, such as that which takes back what it has done, or the same of the next row: the end
 * of a double click would be for that one.
 */
export const onePress = (action: () => unknown) => (event: Press) => {
  if (!isSecondPress(event)) void action();
};

/**
 * The second press of a double click was meant for what the first was: it counts for nothing once something else has come in
 * front, or has gone. `front` gives another object after each such change.
 */
export function useDoubleClickGuard(front: () => object): void {
  const current = useEffectEvent(front);
  useEffect(() => {
    let began: object | undefined;
    const hear = (event: MouseEvent) => {
      if (!isSecondPress(event)) began = current();
      if (began === current()) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    };
    window.addEventListener('click', hear, { capture: true });
    return () => window.removeEventListener('click', hear, { capture: true });
  }, []);
}

/** Where one button has just taken the place of another: resolves once a tap can no longer have been meant for the former one. */
export const afterDoubleTap = (): Promise<void> => delay(doubleTap);
