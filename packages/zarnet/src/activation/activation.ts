/** The keys that activate a control, as values of `key` or `code`. */
export const ACTIVATION_CODES = [' ', 'Space', 'Enter', 'NumpadEnter'];

export function click(): MouseEvent {
  const settings = { bubbles: true, cancelable: true, composed: true };
  return typeof PointerEvent === 'function'
    ? new PointerEvent('click', settings)
    : new MouseEvent('click', settings);
}

/**
 * Prevents the event's default action, and stops all other listeners, including those of the same
 * element.
 */
export function swallow(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}

/** A `keydown` listener for elements that act as a button: Enter and Space cause a click. */
export function clickOnActivation(event: KeyboardEvent): void {
  const host = event.currentTarget as Element;
  // Ignores keys that were pressed in a control inside the element.
  if (event.defaultPrevented || event.target !== host) return;
  if (!ACTIVATION_CODES.includes(event.key) && !ACTIVATION_CODES.includes(event.code)) return;
  event.preventDefault();
  if (!event.repeat) host.dispatchEvent(click());
}
