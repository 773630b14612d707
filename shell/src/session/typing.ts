import { activeElement, isTextControl } from '@vandrel/zarnet/component-utils';
import { delay } from 'es-toolkit';

/** The pause after which the user is no longer typing, in milliseconds. */
const pause = 2000;
const lookEvery = 100;

let lastKey = 0;
let lastPress = 0;
const heard = new WeakSet<Document>();

/** Focusing a text field also counts as typing, because the user is about to start. */
const notice = (event: Event) => {
  const now = Date.now();
  if (event.type !== 'focusin') lastPress = now;
  if (
    event.type === 'keydown' ||
    (event.type === 'focusin' && isTextControl(event.composedPath()[0]))
  )
    lastKey = now;
};

/** Returns whether the user has pressed a key or a mouse button since then. */
export const hasPressedSince = (moment: number) => lastPress > moment;

export function watchTyping(place: Document): void {
  if (heard.has(place)) return;
  heard.add(place);
  for (const name of ['keydown', 'focusin', 'click'])
    place.addEventListener(name, notice, { capture: true, passive: true });
}

/**
 * Returns whether the focus is in an iframe. From the first time on, it also listens to the keys in
 * that iframe.
 */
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
 * Resolves when a dialog can open without taking keys that were meant for a field: after a pause of
 * two seconds, or for urgent dialogs as soon as no field has the focus.
 */
export async function untilNobodyTypes(isUrgent: () => boolean): Promise<void> {
  const isInField = () => isInFrame() || isTextControl(activeElement() ?? undefined);
  const mayCome = () => (!isInField() && isUrgent()) || Date.now() - lastKey >= pause;
  while (!mayCome()) await delay(lookEvery);
}
