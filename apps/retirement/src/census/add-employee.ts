import { DrawerBase } from '@vandrel/framework/drawer-base';
import { EditForm } from '@vandrel/framework/edit-form';
import { logAndSwallow, type ValidationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import type { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import { type AnyMessage, messageFieldOf } from '@vandrel/framework/messages';
import type { Place } from '@vandrel/framework/place';
import { makeObservable, observable, observableRef, runInAction } from 'mobx';
import type { CensusEmployee } from '../shared/census-records';
import type { AddEmployeeDrawerContext } from '../shared/drawers';
import { type CensusForm, emptyForm, recordOf } from './census-form';
import { type AddedEmployee, idempotentEmployeeSave, mayOnlyLook } from './census-service';
import { contactRows, employmentRows, excludeRow, personalRows } from './rows';

/** The fields of each step. The last step also asks for the classification of two years. */
export const steps = [
  { id: 'personal', rows: [...personalRows, ...contactRows] },
  { id: 'employment', rows: employmentRows },
  { id: 'retirement', rows: [excludeRow] },
] as const;
const lastStep = steps.length - 1;
/** Returns the step with the field of an error. Errors without a field belong to the last step. */
function stepOf(message: AnyMessage): number {
  const field = messageFieldOf(message);
  const step = steps.findIndex(({ rows }) => rows.some(({ name }) => name === field));
  return step < 0 ? lastStep : step;
}

/** The form for a new employee. It is filled in step by step. */
export class AddEmployeeForm extends EditForm<CensusForm, AddedEmployee> {
  step = 0;
  addedEmployee: AddedEmployee | undefined = undefined;
  private readonly drawer: DrawerBase<AddEmployeeDrawerContext>;
  private employeeSave: IdempotentSave<CensusEmployee, AddedEmployee> | undefined = undefined;
  /** The errors from the service, and the form that they belong to. */
  private refusal: { messages: readonly AnyMessage[]; form: CensusForm } | undefined = undefined;

  constructor() {
    super({
      start: emptyForm,
      save: (form) => this.add(form),
      nextRecord: () => emptyForm,
      about: 'census.add',
    });
    this.drawer = new DrawerBase<AddEmployeeDrawerContext>({ forms: this.formId });
    makeObservable(this, { step: observable, addedEmployee: observableRef });
  }

  connect({ id }: Place): void {
    void this.drawer.register(this, { id });
  }
  get company() {
    return this.drawer.context?.company;
  }
  get isAtEnd(): boolean {
    return this.step === lastStep;
  }

  /** Opens the next step. Only the last step saves, but not for the firm's staff. */
  override async save(): Promise<void> {
    if (!this.isAtEnd) this.show(this.step + 1);
    else if (!mayOnlyLook()) await super.save();
  }
  back(): void {
    this.show(this.step - 1);
  }
  leave(): void {
    void this.drawer.goBack(undefined, 'cancel').catch(logAndSwallow('The user stays.'));
  }
  addAnother(): void {
    this.employeeSave = undefined;
    this.refusal = undefined;
    runInAction(() => Object.assign(this, { step: 0, addedEmployee: undefined }));
  }

  /**
   * Shows a step. Its errors from the service are shown again for fields that haven't changed
   * since.
   */
  private show(step: number) {
    this.go(step);
    const { messages = [], form: refusedForm } = this.refusal ?? {};
    const stillApplies = (message: AnyMessage) => {
      const field = messageFieldOf(message) as keyof CensusForm;
      return stepOf(message) === step && this.value[field] === refusedForm![field];
    };
    inject(FormManager).refuse(this.formId, messages.filter(stillApplies));
  }

  private go(step: number) {
    if (step === this.step) return;
    // A hidden field gets no blur event, so the focus is removed before.
    (document.activeElement as HTMLElement | null)?.blur();
    this.step = step;
  }

  private async add(form: CensusForm): Promise<AddedEmployee> {
    this.employeeSave ??= idempotentEmployeeSave(this.company!);
    try {
      const added = await this.employeeSave.save(recordOf(form, this.drawer.context?.bisId));
      this.addedEmployee = added;
      return added;
    } catch (error) {
      const messages = (error as ValidationError).messageGroup?.messages ?? [];
      this.refusal = { messages, form };
      this.go(Math.min(lastStep, ...messages.map(stepOf)));
      throw error;
    }
  }
}
