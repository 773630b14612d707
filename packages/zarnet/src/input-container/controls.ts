import { defaultValueOf, valueOf as valueOfControl } from '../component-utils/form-values';

export type Control = HTMLInputElement | HTMLSelectElement | HTMLTextAreaElement;

export const INPUTS_TO_WATCH = 'input:not([type="hidden"]), select, textarea';
export const DATE_TYPES = ['date', 'datetime-local', 'time', 'month', 'week'];

/** What the container has to draw around the control: its kind, and for most inputs their type. */
export function derivedType(control: Control | null | undefined): string {
  if (!control) return 'custom';
  if (/^(checkbox|radio|textarea|select-multiple)$/.test(control.type)) return control.type;
  if (control instanceof HTMLSelectElement) return control.size > 1 ? 'select-listbox' : 'select-one';
  return control.type ? `input-${control.type}` : 'unknown';
}

export const isElementEmpty = (control: Control) => valueOfControl(control) === '';

/** What is searched for, and a date, is somebody's entry even where the page has made it. */
export function isElementDirty(control: Control): boolean {
  if (valueOfControl(control) !== defaultValueOf(control)) return true;
  return ['search', ...DATE_TYPES].includes(control.type) && !isElementEmpty(control);
}

/** How much of a range lies before its value, in whole percents. */
export function rangePercent({ min, max, value }: HTMLInputElement): string {
  const start = Number.parseFloat(min || '0');
  const length = Number.parseFloat(max || '100') - start;
  return `${length > 0 ? Math.trunc(((Number.parseFloat(value) - start) / length) * 100) : 0}%`;
}
