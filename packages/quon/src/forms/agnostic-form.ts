import { manualReset } from '@vandrel/core/signals';
import { defaultFormStatus, type FormState } from '@vandrel/zarnet/form-status';
import { emit } from '@vandrel/zarnet/runtime';
import { isEqual } from 'es-toolkit';
import { clearFieldErrors } from './field-errors';
import { type FieldError, type FormSchema, findErrors, placeErrors } from './form-errors';
import { type FormValues, fieldsOf, readForm } from './form-values';

export type ValidFormHandler = (data: Record<string, any>) => unknown;
export type InvalidFormHandler = (errors: FieldError[]) => unknown;

/**
 * The state of a form on the page. It reads the values from the form's fields, so it works with any
 * view library.
 */
export class AgnosticForm {
  schema: FormSchema = {};
  private form?: HTMLFormElement;
  private state = defaultFormStatus();
  /** The values when the form was opened or reset. */
  private initial: FormValues = {};
  /** The values of the last submit. The form doesn't know whether they were saved. */
  private submitted?: FormValues;
  /** Increases with each validation. Only the latest one ends the busy state. */
  private validations = 0;
  /**
   * Increases with each submit and reset. Errors from a validation that began before are then
   * ignored.
   */
  private submitsAndResets = 0;
  private isSubmitting = false;
  /**
   * Delays error messages while the mouse button is pressed. A press on a button makes a field lose
   * the focus. If its error appeared immediately, the button would move before the click ends.
   */
  private readonly mouseReleased = manualReset(true);

  constructor(private readonly onStateChange: (state: FormState) => void) {}

  /** The `ref` of the form. */
  readonly attach = (form: HTMLFormElement | null) => {
    if (!form) return;
    const attached = new AbortController();
    const { signal } = attached;
    this.form = form;
    this.rememberInitialValues(form);
    this.update({ dirty: false, invalid: false });
    form.addEventListener(
      'zrtEventFormFieldValidate',
      (event) => void this.validateField(form, event),
      { signal },
    );
    const everywhere = { capture: true, signal };
    window.addEventListener('pointerdown', this.mouseReleased.reset, everywhere);
    for (const end of ['pointerup', 'pointercancel'])
      window.addEventListener(end, () => setTimeout(this.mouseReleased.set), everywhere);
    const resetAfterFields = (event: Event) =>
      // The browser resets the fields only after this event, unless a listener prevents it.
      setTimeout(() => {
        if (!event.defaultPrevented && !signal.aborted) this.reset(form);
      });
    form.addEventListener('reset', resetAfterFields, { signal });
    return () => {
      attached.abort();
      this.mouseReleased.set();
    };
  };

  private async validateField(
    form: HTMLFormElement,
    { detail, target }: HTMLElementEventMap['zrtEventFormFieldValidate'],
  ) {
    if (detail.reset || this.isSubmitting) return;
    this.update({ dirty: this.isDirty(form) });
    await this.mouseReleased.ready();
    if (this.isSubmitting) return;
    const isOfField = ({ property }: FieldError) => property === detail.field;
    await this.validate(false, isOfField, target as Element);
  }

  /**
   * Validates the form and shows the errors. `keep` selects which errors are shown, and old ones
   * are removed from `target`. With `full`, screen readers announce them immediately.
   */
  readonly validate = async (
    full = true,
    keep: (error: FieldError) => boolean = () => true,
    target?: Element,
  ): Promise<void> => {
    const { form } = this;
    if (!form) return;
    this.validations += 1;
    const validation = this.validations;
    this.update({ busy: true });
    const { errors } = await this.showErrors(form, full, keep, target);
    if (validation === this.validations) this.update({ busy: false, invalid: errors.length > 0 });
  };

  /**
   * Handles the `submit` event, and moves the focus to the first invalid field. Rejects if the
   * callback fails.
   */
  async submit(
    event: Pick<Event, 'target' | 'preventDefault'>,
    onValid: ValidFormHandler,
    onInvalid?: InvalidFormHandler,
  ): Promise<void> {
    const { form } = this;
    // React also passes on submit events from a form in a dialog inside this form.
    if (!form || event.target !== form) return;
    event.preventDefault();
    if (this.isSubmitting) return;
    this.isSubmitting = true;
    this.submitsAndResets += 1;
    // Makes running validations outdated, so that they can't end the busy state.
    this.validations += 1;
    this.update({ busy: true });
    try {
      const { errors, data } = await this.showErrors(form);
      this.update({ invalid: errors.length > 0 });
      const [firstError] = errors;
      if (firstError) {
        const [invalidField] = fieldsOf(form, firstError.property);
        invalidField?.focus();
        await onInvalid?.(errors);
      } else {
        this.submitted = data;
        await onValid(data);
      }
    } finally {
      this.validations += 1;
      this.update({ busy: false });
      // Fields may change at the end of the submit. This must not count as user input.
      setTimeout(() => {
        this.isSubmitting = false;
      });
    }
  }

  /** Validates the form, and shows the selected errors. Returns them with the validated values. */
  private async showErrors(
    form: HTMLFormElement,
    full = true,
    keep: (error: FieldError) => boolean = () => true,
    target: Element = form,
  ) {
    const { initial, submitsAndResets } = this;
    let data: FormValues;
    let errors: FieldError[];
    do {
      data = readForm(form);
      const allErrors = await findErrors(form, initial, this.schema);
      errors = allErrors.filter(keep);
      // Validates again if the values changed while a slow validator was running.
    } while (!isEqual(data, readForm(form)));
    if (submitsAndResets === this.submitsAndResets) {
      clearFieldErrors(target);
      placeErrors(form, errors, full);
    }
    return { data, errors };
  }

  private rememberInitialValues(form: HTMLFormElement) {
    this.initial = readForm(form);
    this.submitted = undefined;
  }

  private isDirty(form: HTMLFormElement) {
    const data = readForm(form);
    const submitted = this.submitted ?? this.initial;
    return !isEqual(data, this.initial) || !isEqual(data, submitted);
  }

  private reset(form: HTMLFormElement) {
    this.validations += 1;
    this.submitsAndResets += 1;
    this.rememberInitialValues(form);
    this.update(defaultFormStatus());
    clearFieldErrors(form);
  }

  private update(change: Partial<FormState>) {
    const state = { ...this.state, ...change };
    if (isEqual(state, this.state)) return;
    this.state = state;
    this.onStateChange(state);
    if (this.form) emit(this.form, 'zrtEventFormFieldStatusChange', state);
  }
}
