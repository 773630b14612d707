import { error } from '@vandrel/core/errors';
import type { Validator } from '@vandrel/core/validators';
import { constraintMessageOf } from './constraints';
import { showFieldError } from './field-errors';
import { type FormValues, fieldsOf, readForm } from './form-values';

export interface FormSchema {
  /** By the names of the fields. Each gets the value, the one that was saved, and the whole data of the form. */
  inputs?: Readonly<Record<string, Validator>>;
}

/** What is wrong with one field, which `property` names. */
export type FieldError = Error & { property: string; inner?: any[] };

/** At most one error for each field: of its own constraints, such as `required`, else of the schema. Fields that are not there are not asked for. */
export async function findErrors(form: HTMLFormElement, saved: FormValues, { inputs = {} }: FormSchema): Promise<FieldError[]> {
  const data = readForm(form);
  const judge = async (name: string) => {
    const broken = fieldsOf(form, name).map(constraintMessageOf).find(Boolean);
    if (broken) throw error(broken, { name: 'ValidationError', proposed: data[name], current: saved[name] });
    if (Object.hasOwn(inputs, name)) await inputs[name]!(data[name], saved[name], data);
  };
  const names = new Set([...fieldsOf(form).map(({ name }) => name), ...Object.keys(data)]);
  const found = await Promise.all(
    [...names].map((name) =>
      judge(name).then(
        () => [],
        (failure) => [Object.assign(failure instanceof Error ? failure : error(String(failure)), { property: name })],
      ),
    ),
  );
  return found.flat();
}

/** Each error stands under its field; one whose field lies out of reach, at the end of the form. */
export function placeErrors(form: HTMLFormElement, errors: readonly FieldError[], alert: boolean): void {
  errors.forEach((failure, index) => {
    const fields = fieldsOf(form, failure.property);
    const field = fields[0] ?? form;
    const group = fields.length > 1 && field.closest('zrt-input-container:is([role="group"], [role="radiogroup"])');
    const container = group || field.closest('zrt-input-container, zrt-form-field') || field.parentElement;
    showFieldError(fields[0] && container ? container : form, field, failure, index, errors.length, alert);
  });
}
