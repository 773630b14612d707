import { counter } from '@vandrel/zarnet/component-utils';
import '@vandrel/zarnet/form-error';
import type { FormError } from '@vandrel/zarnet/form-error';

const MARKED = 'zrt-form-error, [data-invalid], [aria-invalid], [aria-errormessage]';
const MARKS = ['data-invalid', 'aria-invalid', 'aria-describedby', 'aria-errormessage'];

/** What a view has drawn is the view's to take away: React stumbles over an element that is gone. */
const placed = new WeakSet<Element>();
const nextId = counter();

/**
 * Puts an error into the container, a form field or input container, and ties it to its field. `index` and `total` tell its
 * place among the errors that are shown together. Only a single one may be an alert: several would cut one another short.
 */
export function showFieldError(container: Element, field: Element, error: FormError, index: number, total: number, alert: boolean): void {
  const message = document.createElement('zrt-form-error');
  // References are lists of ids, so none may hold a blank.
  message.id = `${field.getAttribute('name') ?? ''}${nextId()}`.replace(/\s/g, '-');
  message.slot = 'error';
  message.alert = alert && total < 2;
  if (!message.alert) message.ariaLive = 'polite';
  Object.assign(message, { index, count: total, error });
  placed.add(message);
  container.setAttribute('data-invalid', '');
  container.append(message);

  field.setAttribute('aria-invalid', 'true');
  for (const reference of ['aria-describedby', 'aria-errormessage']) {
    field.setAttribute(reference, [field.getAttribute(reference), message.id].filter(Boolean).join(' '));
  }
}

/** Takes the errors away that were put below the element, and every mark of them from it and what is in it. */
export function clearFieldErrors(element: Element): void {
  for (const marked of [element, ...element.querySelectorAll(MARKED)]) {
    for (const mark of MARKS) marked.removeAttribute(mark);
    if (placed.has(marked)) marked.remove();
  }
}
