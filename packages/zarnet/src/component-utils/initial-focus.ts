import { focusableWithin } from './focus';

/**
 * Returns the focusable elements of a container, in order. If an element is focusable only by
 * script, the elements inside it are included.
 */
export const availableWithin = (container: Element): HTMLElement[] =>
  ([...focusableWithin(container)] as HTMLElement[]).flatMap((element) =>
    element.tabIndex >= 0 || element.shadowRoot
      ? [element]
      : [element, ...availableWithin(element)],
  );

export const isCheckedOrSelected = (element: Element) =>
  element.matches(
    'input:is([type="checkbox"], [type="radio"]):checked, option:checked, [aria-checked="true"], [aria-selected="true"]',
  );

/**
 * Returns the element that gets the focus when a container opens. In this order: an element with
 * `autofocus`, the selected one, the first native control, the first tab stop, and any focusable
 * element.
 */
export function initialFocusTarget(container: Element): HTMLElement | undefined {
  const available = availableWithin(container);
  const tabIndex = (element: Element) =>
    Number.parseInt(element.getAttribute('tabindex') ?? '', 10);
  return (
    available.find((element) => element.matches('[autofocus], [data-autofocus]')) ??
    available.find(isCheckedOrSelected) ??
    available.find((element) =>
      element.matches('a[href], dialog[open], button, input, textarea, select'),
    ) ??
    available.find((element) => tabIndex(element) >= 0) ??
    available.find((element) => element.hasAttribute('tabindex'))
  );
}
