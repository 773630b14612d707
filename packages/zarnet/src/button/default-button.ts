import type { ZrtButton } from './button';

const isNativeSubmit = (element: Element) => element.matches('button, input') && (element as HTMLButtonElement).type === 'submit';
const isOwnSubmit = (element: Element): element is ZrtButton => element.matches('zrt-button') && (element as ZrtButton).type === 'submit';

/**
 * Enter in a field presses the first submit button of the form. The browser looks for native ones only, so one stands in
 * for ours while it handles the key: which fields count, the field's own `change` and what a page prevents stay its business.
 */
function standIn(event: KeyboardEvent) {
  const [field] = event.composedPath();
  const form = event.key === 'Enter' && field instanceof HTMLInputElement && field.form;
  if (!form) return;
  const first = [...form.elements].find((element) => isNativeSubmit(element) || isOwnSubmit(element));
  if (!first || isNativeSubmit(first)) return;
  const button = document.createElement('button');
  // Some browsers pass over a button that is not drawn.
  button.style.cssText = 'position: absolute; clip-path: inset(50%)';
  button.addEventListener('click', (event) => {
    event.preventDefault();
    event.stopPropagation();
    (first as ZrtButton).click();
  });
  form.prepend(button);
  setTimeout(() => button.remove());
}

// In the capture phase, so that a page which stops the key on its way does not take it from the form. Tests of models have no page.
globalThis.document?.addEventListener('keypress', standIn, { capture: true });
