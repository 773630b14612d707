/**
 * Closes the top layer by a simulated Escape key. Returns false if there was nothing to close. The
 * event isn't sent to the focused field, because some fields undo the typed text on Escape.
 */
export function closeTop(): boolean {
  const dialog = [...document.querySelectorAll('zrt-dialog[open]')].at(-1)?.firstElementChild;
  const layer = dialog ?? document.activeElement?.closest('aside, nav') ?? document.body;
  return !layer.dispatchEvent(
    new KeyboardEvent('keydown', {
      key: 'Escape',
      bubbles: true,
      composed: true,
      cancelable: true,
    }),
  );
}
