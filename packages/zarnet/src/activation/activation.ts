/** The keys that press a control: values of a key event's `key` or `code`. */
export const ACTIVATION_CODES = [' ', 'Space', 'Enter', 'NumpadEnter'];

export function click(): MouseEvent {
  const settings = { bubbles: true, cancelable: true, composed: true };
  return typeof PointerEvent === 'function' ? new PointerEvent('click', settings) : new MouseEvent('click', settings);
}

/** Stops an event before any further listener hears of it, those of the same element included. */
export function swallow(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}

/** A `keydown` listener for hosts that are controls themselves: an activation key becomes one click. */
export function clickOnActivation(event: KeyboardEvent): void {
  const host = event.currentTarget as Element;
  // A key pressed in a control inside the host is that control's.
  if (event.defaultPrevented || event.target !== host) return;
  if (!ACTIVATION_CODES.includes(event.key) && !ACTIVATION_CODES.includes(event.code)) return;
  event.preventDefault();
  if (!event.repeat) host.dispatchEvent(click());
}
