/**
 * For what a field says when it is left, since that moves the page: a press on a button, which has led away from the field, must
 * first come to its end there, or it would miss the button.
 */
export function afterPress(say: () => void): void {
  if (document.querySelector(':active')) window.addEventListener('mouseup', () => setTimeout(say), { once: true });
  else say();
}
