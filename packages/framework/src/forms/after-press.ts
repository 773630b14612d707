/**
 * Calls `say` after the current mouse click has ended. Use it for errors that appear when the user
 * leaves a field. They move the page, so the click that left the field would miss its button.
 */
export function afterPress(say: () => void): void {
  if (document.querySelector(':active'))
    window.addEventListener('mouseup', () => setTimeout(say), { once: true });
  else say();
}
