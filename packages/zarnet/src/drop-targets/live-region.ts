import { ancestors } from '../component-utils/tree';
import { writeTask } from '../runtime/runtime';

let region: HTMLElement | undefined;

/** Has a text read out at the next pause, wherever on the page the element stands. */
export function announce(element: Element, text: string): void {
  region ??= Object.assign(document.createElement('div'), { className: 'sr-only', ariaLive: 'polite' });
  // Outside a modal dialog nothing is read while it is open.
  const place = ancestors(element).find((ancestor) => ancestor.matches(':modal')) ?? document.body;
  if (region.parentNode !== place) place.append(region);
  const target = region;
  // A region must be there before its text changes.
  writeTask(() => {
    target.textContent = text;
  });
}
