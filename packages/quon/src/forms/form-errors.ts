import { error } from '@vandrel/core/errors';
import type { Validator } from '@vandrel/core/validators';
import { constraintMessageOf } from './constraints';
import { showFieldError } from './field-errors';
import { type Field, type FormValues, fieldsOf, readForm } from './form-values';

export interface FormSchema {
  /**
   * Validators by field name. Each gets the current value, the initial value and all values of the
   * form.
   */
  inputs?: Readonly<Record<string, Validator>>;
}

export type FieldError = Error & { property: string; inner?: any[] };

/**
 * Returns at most one error for each field. Its attributes, such as `required`, are checked before
 * the schema. The schema is applied only to fields that exist.
 */
export async function findErrors(
  form: HTMLFormElement,
  initial: FormValues,
  { inputs = {} }: FormSchema,
): Promise<FieldError[]> {
  const data = readForm(form);
  const validate = async (name: string) => {
    const proposed = data[name];
    const current = initial[name];
    const message = fieldsOf(form, name).map(constraintMessageOf).find(Boolean);
    if (message) throw error(message, { name: 'ValidationError', proposed, current });
    if (Object.hasOwn(inputs, name)) await inputs[name]!(proposed, current, data);
  };
  const errorOf = async (name: string): Promise<FieldError | undefined> => {
    try {
      await validate(name);
      return undefined;
    } catch (failure) {
      const fieldError = failure instanceof Error ? failure : error(String(failure));
      return Object.assign(fieldError, { property: name });
    }
  };
  const names = new Set([...fieldsOf(form).map(({ name }) => name), ...Object.keys(data)]);
  const errors = await Promise.all([...names].map(errorOf));
  return errors.filter((found) => found !== undefined);
}

/** Shows each error below its field, or at the end of the form if the field can't be reached. */
export function placeErrors(
  form: HTMLFormElement,
  errors: readonly FieldError[],
  alert: boolean,
): void {
  errors.forEach((failure, index) => {
    const fields = fieldsOf(form, failure.property);
    const container = containerOf(fields) ?? form;
    showFieldError(container, fields[0] ?? form, failure, index, errors.length, alert);
  });
}

/** Returns the element that shows the errors of fields with the same name. */
function containerOf(fields: readonly Field[]): Element | null | undefined {
  const [field] = fields;
  const group =
    fields.length > 1 &&
    field?.closest('zrt-input-container:is([role="group"], [role="radiogroup"])');
  return group || field?.closest('zrt-input-container, zrt-form-field') || field?.parentElement;
}
