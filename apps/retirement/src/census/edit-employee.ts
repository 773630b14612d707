import { standardFormatName } from '@vandrel/core/person-name';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { EditForm } from '@vandrel/framework/edit-form';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { PEOPLE } from '@vandrel/people/adding';
import { observable } from 'mobx';
import type { CensusEmployee } from '../shared/census-records';
import { employmentStatuses } from '../shared/codes';
import type { EmployeeDrawerContext } from '../shared/drawers';
import { hidesBirthDates, hidesTaxIds } from '../shared/pay-figures';
import type { PlanCompany } from '../shared/records';
import { type CensusForm, formOf } from './census-form';
import {
  changeEmployee,
  type EmployeeWithMissingInfo,
  employeeOf,
  readEmployeeWithMissingInfo,
} from './census-service';
import { type CensusRow, classRows, contactRows, personalRows, statusRows } from './rows';
import type { Key } from './texts/en';

export interface CensusCard {
  id: 'personal' | 'employment' | 'retirement';
  rows: readonly CensusRow[];
}
/**
 * The cards of the drawer. Each is saved separately. Unknown values can stay empty, except for the
 * date that belongs to a status.
 */
export const cards: readonly CensusCard[] = [
  {
    id: 'personal',
    rows: [...personalRows, ...contactRows].map((row) => ({ ...row, isRequired: false })),
  },
  { id: 'employment', rows: statusRows },
  { id: 'retirement', rows: classRows },
];

/**
 * Returns the fields of a card. Hidden values are left out, unless they are missing and have to be
 * entered.
 */
export function rowsOf(
  { rows }: CensusCard,
  company: PlanCompany,
  { missingInfo = [] }: EmployeeWithMissingInfo,
): readonly CensusRow[] {
  const isTaxIdHidden = hidesTaxIds(company) && !missingInfo.includes('TAX_ID');
  const isBirthDateHidden = hidesBirthDates(company) && !missingInfo.includes('DATE_OF_BIRTH');
  return rows.filter(({ name }) => {
    if (name === 'taxPayerId') return !isTaxIdHidden;
    if (name === 'dateOfBirth') return !isBirthDateHidden;
    return true;
  });
}

/**
 * Returns the reason why an employee can't be changed here. Payroll doesn't update employees who
 * left, so they can be changed.
 */
export function reasonForReadOnly(
  { isBrume, isBelmor, is316, isPayrollIntegration }: PlanCompany,
  { employmentStatus }: Pick<CensusEmployee, 'employmentStatus'>,
): Key | undefined {
  if (isBrume || isBelmor || is316) return 'census.keptElsewhere';
  const hasLeft = employmentStatus === employmentStatuses.TERMINATED;
  return isPayrollIntegration && !hasLeft ? 'census.fromPayroll' : undefined;
}

/** Loads and changes an employee in a drawer. */
export class EmployeeEditor {
  /**
   * Loads again after changes, as a missing tax number can be entered in the employee's record,
   * which opens over this drawer.
   */
  readonly load = new Load(readEmployeeWithMissingInfo, { follows: PEOPLE });
  /** By the id of the card. */
  readonly edits = observable.map<string, EditForm<CensusForm>>([], { deep: false });
  private readonly drawer = new DrawerBase<EmployeeDrawerContext>({
    askToLeave: () => {
      const formIds = [...this.edits.values()].map(({ formId }) => formId);
      return inject(FormManager).dirtyPrompt(formIds);
    },
  });

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => void this.load.clearAndLoad(this.context) });
    return this.load.end;
  }
  get context(): EmployeeDrawerContext {
    return this.drawer.context!;
  }
  get name(): string {
    const { firstName, lastName } = this.load.value ?? this.drawer.context?.employee ?? {};
    return standardFormatName(firstName, lastName);
  }

  edit(cardId: string): void {
    const { context, name } = this;
    let savedForm = formOf(this.load.value!);
    const edit = new EditForm<CensusForm>({
      start: savedForm,
      // Payroll or a colleague may have changed other fields.
      loadCurrent: async () => {
        savedForm = formOf(await employeeOf(context));
        return savedForm;
      },
      save: async (form) => {
        await changeEmployee(context, savedForm, form);
        this.close(cardId);
      },
      toast: 'census.saved',
      about: name,
    });
    this.edits.set(cardId, edit);
  }
  close(cardId: string): void {
    this.edits.delete(cardId);
  }
}
