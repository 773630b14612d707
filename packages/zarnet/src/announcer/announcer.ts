import { activeElement } from '../component-utils/focus';
import { ancestors } from '../component-utils/tree';

const regions = new WeakMap<Element, HTMLElement>();

/**
 * Makes a screen reader read a text once. Use it for elements that can't have their own live
 * region: screen readers ignore live regions inside buttons and behind modal dialogs.
 */
export function announce(text: string, lang = '', from: Element | null = activeElement()): void {
  const region = regionOf(modalAround(from) ?? document.body);
  // Adds the text a little later, because screen readers ignore text in a live region that they
  // don't know yet.
  setTimeout(() => {
    const line = Object.assign(document.createElement('p'), { textContent: text, lang });
    region.append(line);
    setTimeout(() => line.remove(), 1000);
  }, 100);
}

const modalAround = (element: Element | null) =>
  element && ancestors(element).find((ancestor) => ancestor.matches('dialog:modal'));

function regionOf(place: Element) {
  let region = regions.get(place);
  if (!region?.isConnected) {
    region = Object.assign(document.createElement('div'), {
      className: 'sr-only',
      ariaLive: 'polite',
    });
    place.append(region);
    regions.set(place, region);
  }
  return region;
}
