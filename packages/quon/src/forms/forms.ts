import type { FormState } from '@vandrel/zarnet/form-status';
import { type RefCallback, useLayoutEffect, useState } from 'react';
import { AgnosticForm, type InvalidFormHandler, type ValidFormHandler } from './agnostic-form';
import type { FormSchema } from './form-errors';

export { clearFieldErrors, showFieldError } from './field-errors';
export type { FieldError, FormSchema } from './form-errors';

export interface FormProps {
  ref: RefCallback<HTMLFormElement>;
  noValidate: true;
  onSubmit(event: Pick<Event, 'target' | 'preventDefault'>): void;
}
export type MakeFormProps = (
  onValid: ValidFormHandler,
  onInvalid?: InvalidFormHandler,
) => FormProps;

const emptySchema: FormSchema = {};

/**
 * Keeps the state of a form whose fields store their own values, and shows the errors of the
 * fields:
 *
 *     const [form, { busy }] = useAgnosticForm({ inputs: { phone: matches(/^\d{10}$/, text('phone.digits')) } });
 *     return <form {...form(save)}> … <ZrtButton type="submit" aria-busy={busy}>Save</ZrtButton></form>;
 *
 * A field is checked when `zrt-form-field` reports that the user has changed it, and when the form
 * is submitted. A `zrt-form-status` around the form gets the state, too.
 */
export function useAgnosticForm(
  schema: FormSchema = emptySchema,
): [form: MakeFormProps, state: FormState, validate: AgnosticForm['validate']] {
  const [state, setState] = useState<FormState>({ busy: false, dirty: false, invalid: false });
  const [form] = useState(() => new AgnosticForm(setState));
  useLayoutEffect(() => {
    form.schema = schema;
  }, [form, schema]);

  const makeFormProps: MakeFormProps = (onValid, onInvalid) => ({
    ref: form.attach,
    noValidate: true,
    onSubmit: (event) => void form.submit(event, onValid, onInvalid),
  });
  return [makeFormProps, state, form.validate];
}
