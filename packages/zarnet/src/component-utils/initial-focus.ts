import { focusableWithin } from './focus';

/** The focusable elements of a container, in order. A frame that takes the focus only from the page comes with what is in it. */
export const availableWithin = (container: Element): HTMLElement[] =>
  ([...focusableWithin(container)] as HTMLElement[]).flatMap((element) =>
    element.tabIndex >= 0 || element.shadowRoot ? [element] : [element, ...availableWithin(element)],
  );

export const isCheckedOrSelected = (element: Element) =>
  element.matches('input:is([type="checkbox"], [type="radio"]):checked, option:checked, [aria-checked="true"], [aria-selected="true"]');

/**
 * Where the first focus in a newly shown container goes: to what asks for it, else to what is chosen, to the first
 * native control, to the first tab stop, to anything that can take the focus.
 */
export function initialFocusTarget(container: Element): HTMLElement | undefined {
  const available = availableWithin(container);
  const tabIndex = (element: Element) => Number.parseInt(element.getAttribute('tabindex') ?? '', 10);
  return (
    available.find((element) => element.matches('[autofocus], [data-autofocus]')) ??
    available.find(isCheckedOrSelected) ??
    available.find((element) => element.matches('a[href], dialog[open], button, input, textarea, select')) ??
    available.find((element) => tabIndex(element) >= 0) ??
    available.find((element) => element.hasAttribute('tabindex'))
  );
}
