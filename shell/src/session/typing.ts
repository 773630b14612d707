import { activeElement, isTextControl } from '@vandrel/zarnet/component-utils';
import { delay } from 'es-toolkit';

/** In milliseconds. */
const pause = 2000;
const lookEvery = 100;

let lastKey = 0;
let lastPress = 0;
const heard = new WeakSet<Document>();

/** Whoever has just gone to a field is about to type. */
const notice = (event: Event) => {
  const now = Date.now();
  if (event.type !== 'focusin') lastPress = now;
  if (event.type === 'keydown' || (event.type === 'focusin' && isTextControl(event.composedPath()[0]))) lastKey = now;
};

/** Whether the user has done anything after that moment, with a key or a pointer. */
export const hasPressedSince = (moment: number) => lastPress > moment;

export function watchTyping(place: Document): void {
  if (heard.has(place)) return;
  heard.add(place);
  for (const name of ['keydown', 'focusin', 'click']) place.addEventListener(name, notice, { capture: true, passive: true });
}

/** The classic applications' frames are heard from the first time that somebody is found in one. */
function isInFrame(): boolean {
  const frame = activeElement();
  if (!(frame instanceof HTMLIFrameElement)) return false;
  const place = frame.contentDocument;
  if (place && !heard.has(place)) {
    watchTyping(place);
    lastKey = Date.now();
  }
  return true;
}

/**
 * Settles when something may come between the user and the page without taking a key that was meant for a field: after a pause
 * of two seconds, and for what is urgent as soon as nobody is in a field.
 */
export async function untilNobodyTypes(isUrgent: () => boolean): Promise<void> {
  const isInField = () => isInFrame() || isTextControl(activeElement() ?? undefined);
  const mayCome = () => (!isInField() && isUrgent()) || Date.now() - lastKey >= pause;
  while (!mayCome()) await delay(lookEvery);
}
