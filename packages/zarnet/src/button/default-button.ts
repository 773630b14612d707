import type { ZrtButton } from './button';

const isNativeSubmit = (element: Element) =>
  element.matches('button, input') && (element as HTMLButtonElement).type === 'submit';
const isZrtSubmit = (element: Element): element is ZrtButton =>
  element.matches('zrt-button') && (element as ZrtButton).type === 'submit';

/**
 * Makes Enter in a field press the first submit button of the form. Browsers only look for
 * native buttons, so a native button replaces ours while the browser handles the key. This way the
 * browser still decides which fields react, fires the field's `change` event, and respects
 * `preventDefault`.
 */
function pressFirstSubmitButton(event: KeyboardEvent) {
  const [field] = event.composedPath();
  const form = event.key === 'Enter' && field instanceof HTMLInputElement && field.form;
  if (!form) return;
  const submitButton = [...form.elements].find(
    (element) => isNativeSubmit(element) || isZrtSubmit(element),
  );
  if (!submitButton || isNativeSubmit(submitButton)) return;
  const button = document.createElement('button');
  // The button must be rendered, because some browsers ignore hidden ones.
  button.style.cssText = 'position: absolute; clip-path: inset(50%)';
  button.addEventListener('click', (event) => {
    event.preventDefault();
    event.stopPropagation();
    (submitButton as ZrtButton).click();
  });
  form.prepend(button);
  setTimeout(() => button.remove());
}

// Uses the capture phase, so that it also works if the page stops the event. Some tests run without
// a `document`.
globalThis.document?.addEventListener('keypress', pressFirstSubmitButton, { capture: true });
