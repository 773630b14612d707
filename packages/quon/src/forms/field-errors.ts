import { counter } from '@vandrel/zarnet/component-utils';
import '@vandrel/zarnet/form-error';
import type { FormError } from '@vandrel/zarnet/form-error';

const MARKED = 'zrt-form-error, [data-invalid], [aria-invalid], [aria-errormessage]';
const MARKS = ['data-invalid', 'aria-invalid', 'aria-describedby', 'aria-errormessage'];

/**
 * Only elements from this file may be removed. React fails if one of its own elements is missing.
 */
const placedErrors = new WeakSet<Element>();
const nextId = counter();

/**
 * Adds an error message to the container of a field, and links it to the field for screen readers.
 * `index` and `total` are the position and number of the errors that are shown together. Use
 * `alert` only for a single error, because several alerts would interrupt one another.
 */
export function showFieldError(
  container: Element,
  field: Element,
  error: FormError,
  index: number,
  total: number,
  alert: boolean,
): void {
  const message = document.createElement('zrt-form-error');
  // Ids can't contain spaces, because attributes such as `aria-describedby` separate ids by spaces.
  message.id = `${field.getAttribute('name') ?? ''}${nextId()}`.replace(/\s/g, '-');
  message.slot = 'error';
  message.alert = alert && total < 2;
  if (!message.alert) message.ariaLive = 'polite';
  Object.assign(message, { index, count: total, error });
  placedErrors.add(message);
  container.setAttribute('data-invalid', '');
  container.append(message);

  field.setAttribute('aria-invalid', 'true');
  for (const reference of ['aria-describedby', 'aria-errormessage']) {
    const ids = [field.getAttribute(reference), message.id].filter(Boolean);
    field.setAttribute(reference, ids.join(' '));
  }
}

/** Removes the error messages in the element, and the attributes that link them to their fields. */
export function clearFieldErrors(element: Element): void {
  for (const marked of [element, ...element.querySelectorAll(MARKED)]) {
    for (const mark of MARKS) marked.removeAttribute(mark);
    if (placedErrors.has(marked)) marked.remove();
  }
}
