import { activeElement } from '../component-utils/focus';
import { ancestors } from '../component-utils/tree';

const regions = new WeakMap<Element, HTMLElement>();

/**
 * Says a text to a screen reader, once: for an element, else for what has the focus. It serves those that cannot have a live
 * region of their own, since what stands in a button, or behind a modal dialog, is not heard.
 */
export function announce(text: string, lang = '', from: Element | null = activeElement()): void {
  const region = regionOf(modalAround(from) ?? document.body);
  // Only what comes into a region that a reader knows already is read.
  setTimeout(() => {
    const line = Object.assign(document.createElement('p'), { textContent: text, lang });
    region.append(line);
    setTimeout(() => line.remove(), 1000);
  }, 100);
}

const modalAround = (element: Element | null) => element && ancestors(element).find((ancestor) => ancestor.matches('dialog:modal'));

function regionOf(place: Element) {
  let region = regions.get(place);
  if (!region?.isConnected) {
    region = Object.assign(document.createElement('div'), { className: 'sr-only', ariaLive: 'polite' });
    place.append(region);
    regions.set(place, region);
  }
  return region;
}
