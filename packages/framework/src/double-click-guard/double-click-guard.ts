import { delay } from 'es-toolkit';
import { useEffect, useEffectEvent } from 'react';

/** The longest time between the two taps of a double tap, in milliseconds. */
const doubleTap = 600;
/**
 * The longest distance between the two taps, in pixels. A thumb doesn't hit the same spot twice.
 */
const sameSpot = 30;

type Press = MouseEvent | { nativeEvent: MouseEvent };
let latest: { press: MouseEvent; isSecond: boolean } | undefined;

/**
 * Returns whether a click is the second one of a double click. Browsers count the clicks of a
 * mouse, but on a phone they report every tap as a first one.
 */
export function isSecondPress(event: Press): boolean {
  const press = 'nativeEvent' in event ? event.nativeEvent : event;
  if (latest?.press !== press)
    latest = { press, isSecond: press.detail > 1 || isSecondTap(press, latest?.press) };
  return latest.isSecond;
}

function isSecondTap(press: MouseEvent, before: MouseEvent | undefined): boolean {
  if (!before || press.detail !== 1 || (press as PointerEvent).pointerType === 'mouse')
    return false;
  const distance = Math.hypot(press.clientX - before.clientX, press.clientY - before.clientY);
  return press.timeStamp - before.timeStamp < doubleTap && distance < sameSpot;
}

// Registered when the file loads, because the first tap may already open a question.
globalThis.window?.addEventListener('click', isSecondPress, { capture: true });

/**
 * Ignores the second click of a double click. Use it for a button that another button replaces at
 * once, such as an undo button or the same button of the next row. Otherwise the second click would
 * press that one.
 */
export const onePress = (action: () => unknown) => (event: Press) => {
  if (!isSecondPress(event)) void action();
};

/**
 * Ignores the second click of a double click if something was opened or closed since the first. The
 * second click was meant for what was there before. `front` has to return a different object after
 * each such change.
 */
export function useDoubleClickGuard(front: () => object): void {
  const current = useEffectEvent(front);
  useEffect(() => {
    let frontAtFirstClick: object | undefined;
    const hear = (event: MouseEvent) => {
      if (!isSecondPress(event)) frontAtFirstClick = current();
      if (frontAtFirstClick === current()) return;
      event.preventDefault();
      event.stopImmediatePropagation();
    };
    window.addEventListener('click', hear, { capture: true });
    return () => window.removeEventListener('click', hear, { capture: true });
  }, []);
}

/**
 * Resolves when a double tap must have ended. Use it where one button has just replaced another.
 */
export const afterDoubleTap = (): Promise<void> => delay(doubleTap);
