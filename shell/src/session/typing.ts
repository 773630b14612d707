import { activeElement, isTextControl } from '@vandrel/zarnet/component-utils';
import { delay } from 'es-toolkit';

/** The pause after which the user is no longer typing, in milliseconds. */
const pause = 2000;
const checkPeriod = 100;

let lastKey = 0;
let lastPress = 0;
const watchedDocuments = new WeakSet<Document>();

/** Focusing a text field also counts as typing, because the user is about to start. */
const noteActivity = (event: Event) => {
  const now = Date.now();
  const isFocus = event.type === 'focusin';
  if (!isFocus) lastPress = now;
  const isInTextField = isFocus && isTextControl(event.composedPath()[0]);
  if (event.type === 'keydown' || isInTextField) lastKey = now;
};

/** Returns whether the user has pressed a key or a mouse button since then. */
export const hasPressedSince = (moment: number) => lastPress > moment;

export function watchTyping(place: Document): void {
  if (watchedDocuments.has(place)) return;
  watchedDocuments.add(place);
  for (const name of ['keydown', 'focusin', 'click'])
    place.addEventListener(name, noteActivity, { capture: true, passive: true });
}

/**
 * Returns whether the focus is in an iframe. From the first time on, it also listens to the keys in
 * that iframe.
 */
function isInFrame(): boolean {
  const frame = activeElement();
  if (!(frame instanceof HTMLIFrameElement)) return false;
  const frameDocument = frame.contentDocument;
  if (frameDocument && !watchedDocuments.has(frameDocument)) {
    watchTyping(frameDocument);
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
  const canOpen = () => (!isInField() && isUrgent()) || Date.now() - lastKey >= pause;
  while (!canOpen()) await delay(checkPeriod);
}
