import { error } from '@vandrel/core/errors';
import type { Validator } from '@vandrel/core/validators';
import { constraintMessageOf } from './constraints';
import { showFieldError } from './field-errors';
import { type FormValues, fieldsOf, readForm } from './form-values';

export interface FormSchema {
  /**
   * Validators by field name. Each gets the current value, the saved value and all values of the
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
  saved: FormValues,
  { inputs = {} }: FormSchema,
): Promise<FieldError[]> {
  const data = readForm(form);
  const judge = async (name: string) => {
    const broken = fieldsOf(form, name).map(constraintMessageOf).find(Boolean);
    if (broken)
      throw error(broken, { name: 'ValidationError', proposed: data[name], current: saved[name] });
    if (Object.hasOwn(inputs, name)) await inputs[name]!(data[name], saved[name], data);
  };
  const names = new Set([...fieldsOf(form).map(({ name }) => name), ...Object.keys(data)]);
  const found = await Promise.all(
    [...names].map((name) =>
      judge(name).then(
        () => [],
        (failure) => [
          Object.assign(failure instanceof Error ? failure : error(String(failure)), {
            property: name,
          }),
        ],
      ),
    ),
  );
  return found.flat();
}

/** Shows each error below its field, or at the end of the form if the field can't be reached. */
export function placeErrors(
  form: HTMLFormElement,
  errors: readonly FieldError[],
  alert: boolean,
): void {
  errors.forEach((failure, index) => {
    const fields = fieldsOf(form, failure.property);
    const field = fields[0] ?? form;
    const group =
      fields.length > 1 &&
      field.closest('zrt-input-container:is([role="group"], [role="radiogroup"])');
    const container =
      group || field.closest('zrt-input-container, zrt-form-field') || field.parentElement;
    showFieldError(
      fields[0] && container ? container : form,
      field,
      failure,
      index,
      errors.length,
      alert,
    );
  });
}
