import { defaultValueOf, valueOf as valueOfControl } from '../component-utils/form-values';

export type Control = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

export const INPUTS_TO_WATCH = 'input:not([type="hidden"]), select, textarea';
export const DATE_TYPES = ['date', 'datetime-local', 'time', 'month', 'week'];

/** Returns the type of a control, which determines how the container looks. */
export function derivedType(control: Control | null | undefined): string {
  if (!control) return 'custom';
  if (/^(checkbox|radio|textarea|select-multiple)$/.test(control.type)) return control.type;
  if (control instanceof HTMLSelectElement)
    return control.size > 1 ? 'select-listbox' : 'select-one';
  return control.type ? `input-${control.type}` : 'unknown';
}

export const isElementEmpty = (control: Control) => valueOfControl(control) === '';

/**
 * Returns whether the user has changed the control. Search terms and dates always count as changed
 * if they aren't empty, even if the page has set them.
 */
export function isElementDirty(control: Control): boolean {
  if (valueOfControl(control) !== defaultValueOf(control)) return true;
  return ['search', ...DATE_TYPES].includes(control.type) && !isElementEmpty(control);
}

/** Returns the position of a range input's value, in whole per cent. */
export function rangePercent({ min, max, value }: HTMLInputElement): string {
  const start = Number.parseFloat(min || '0');
  const length = Number.parseFloat(max || '100') - start;
  if (length <= 0) return '0%';
  const share = (Number.parseFloat(value) - start) / length;
  return `${Math.trunc(share * 100)}%`;
}
