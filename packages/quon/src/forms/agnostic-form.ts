import { manualReset } from '@vandrel/core/signals';
import { defaultFormStatus, type FormState } from '@vandrel/zarnet/form-status';
import { emit } from '@vandrel/zarnet/runtime';
import { isEqual } from 'es-toolkit';
import { clearFieldErrors } from './field-errors';
import { type FieldError, type FormSchema, findErrors, placeErrors } from './form-errors';
import { type FormValues, fieldsOf, readForm } from './form-values';

export type ValidFormHandler = (data: Record<string, any>) => unknown;
export type InvalidFormHandler = (errors: FieldError[]) => unknown;

/** The state of one form on the page, judged by what its fields hold, whoever drew them. */
export class AgnosticForm {
  schema: FormSchema = {};
  private form?: HTMLFormElement;
  private state = defaultFormStatus();
  /** What the form held when it was opened or reset. */
  private saved: FormValues = {};
  /** What it was submitted with since. Whether that was saved, only the page knows. */
  private sent?: FormValues;
  private runs = 0;
  /** Counts what makes errors that are still being looked for pointless: submits and resets. */
  private turns = 0;
  private isSubmitting = false;
  /** A press on a button ends the entry in a field. If an error came or went before the release, the button would have moved away. */
  private readonly released = manualReset(true);

  constructor(private readonly follow: (state: FormState) => void) {}

  /** For the `ref` of the form. */
  readonly attach = (form: HTMLFormElement | null) => {
    if (!form) return;
    const attached = new AbortController();
    const { signal } = attached;
    this.form = form;
    this.open(form);
    this.update({ dirty: false, invalid: false });
    form.addEventListener('zrtEventFormFieldValidate', (event) => void this.validateField(form, event), { signal });
    const everywhere = { capture: true, signal };
    window.addEventListener('pointerdown', this.released.reset, everywhere);
    for (const end of ['pointerup', 'pointercancel']) window.addEventListener(end, () => setTimeout(this.released.set), everywhere);
    form.addEventListener(
      'reset',
      // The fields return to their defaults only after the event, unless somebody prevents it.
      (event) => setTimeout(() => event.defaultPrevented || signal.aborted || this.reset(form)),
      { signal },
    );
    return () => {
      attached.abort();
      this.released.set();
    };
  };

  private async validateField(form: HTMLFormElement, { detail, target }: HTMLElementEventMap['zrtEventFormFieldValidate']) {
    if (detail.reset || this.isSubmitting) return;
    this.update({ dirty: this.isDirty(form) });
    await this.released.ready();
    if (!this.isSubmitting) await this.validate(false, ({ property }) => property === detail.field, target as Element);
  }

  /** Shows what is wrong in `target`, of that what `keep` lets through. `full` has it read out at once. */
  readonly validate = async (full = true, keep: (error: FieldError) => boolean = () => true, target?: Element): Promise<void> => {
    const { form } = this;
    if (!form) return;
    this.runs += 1;
    const run = this.runs;
    this.update({ busy: true });
    const { errors } = await this.judge(form, full, keep, target);
    if (run === this.runs) this.update({ busy: false, invalid: errors.length > 0 });
  };

  /** For the `submit` event. Takes the user to the first error. Rejects with what the callback fails with. */
  async submit(event: Pick<Event, 'target' | 'preventDefault'>, onValid: ValidFormHandler, onInvalid?: InvalidFormHandler): Promise<void> {
    const { form } = this;
    // The event of a form in a dialog inside this one comes by here too.
    if (!form || event.target !== form) return;
    event.preventDefault();
    // What is on its way must not be sent twice.
    if (this.isSubmitting) return;
    this.isSubmitting = true;
    this.turns += 1;
    // No validation that is still out may say that the form is free.
    this.runs += 1;
    this.update({ busy: true });
    try {
      const { errors, data } = await this.judge(form, true);
      this.update({ invalid: errors.length > 0 });
      const [first] = errors;
      if (first) {
        fieldsOf(form, first.property)[0]?.focus();
        await onInvalid?.(errors);
      } else {
        this.sent = data;
        await onValid(data);
      }
    } finally {
      this.runs += 1;
      this.update({ busy: false });
      // Fields that change with the end of the submit are no entries either.
      setTimeout(() => {
        this.isSubmitting = false;
      });
    }
  }

  private async judge(form: HTMLFormElement, full: boolean, keep: (error: FieldError) => boolean = () => true, target: Element = form) {
    const { saved, turns } = this;
    let data: FormValues;
    let errors: FieldError[];
    do {
      data = readForm(form);
      errors = (await findErrors(form, saved, this.schema)).filter(keep);
      // A slow validator may have judged what is no longer there.
    } while (!isEqual(data, readForm(form)));
    if (turns === this.turns) {
      clearFieldErrors(target);
      placeErrors(form, errors, full);
    }
    return { data, errors };
  }

  private open(form: HTMLFormElement) {
    this.saved = readForm(form);
    this.sent = undefined;
  }

  private isDirty(form: HTMLFormElement) {
    const data = readForm(form);
    return [this.saved, this.sent ?? this.saved].some((known) => !isEqual(data, known));
  }

  private reset(form: HTMLFormElement) {
    this.runs += 1;
    this.turns += 1;
    this.open(form);
    this.update(defaultFormStatus());
    clearFieldErrors(form);
  }

  private update(change: Partial<FormState>) {
    const state = { ...this.state, ...change };
    if (isEqual(state, this.state)) return;
    this.state = state;
    this.follow(state);
    if (this.form) emit(this.form, 'zrtEventFormFieldStatusChange', state);
  }
}
