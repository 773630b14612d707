import type { Assignments, ClientPayComponent, PayComponentRecord } from '@vandrel/payroll/records';
import { isEqual, pick, pickBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import { type PayComponent, usualAssignments } from './pay-component';
import type { PayrollCheck } from './payroll-check';

/** In which state pay is taxed, where that isn't left to the check. */
const ofState = ['stateWithholdingStates', 'stateWithholdingsOverriddenIndicator', 'stateWithholdingsDefaultIndicator'] as const;

/** What all earnings in a row of a check have in common. */
export type RowChoice = Partial<Assignments & Pick<PayComponentRecord, (typeof ofState)[number]>>;

/** Deductions are taken from the check as a whole. */
export const earningsIn = (check: PayrollCheck, row: number): PayComponent[] =>
  [...(check.rows[row]?.values() ?? [])].filter(({ kind }) => kind !== 'deduction');

/** Charges a row of a check to something else. */
export function assign(check: PayrollCheck, row: number, choice: RowChoice): void {
  runInAction(() => {
    for (const line of earningsIn(check, row)) line.choose(choice);
  });
}

/** What somebody has chosen for a row, for another earning in it, or for this one before it is offered anew. */
export function assignedIn(check: PayrollCheck, row: number, component: ClientPayComponent): Partial<PayComponentRecord> | undefined {
  const former = check.lineAt(component.clientPayComponentId.entityKey, row);
  if (former?.isUnused && former.chosen) return former.chosen;
  const lines = component.kind === 'deduction' ? [] : earningsIn(check, row);
  const line = lines.find((one) => !one.isUnused) ?? lines[0];
  if (!line) return undefined;
  const usual = usualAssignments(check.getWorker());
  const chosen = pickBy(usual, (value, name) => !isEqual(line[name], value));
  const names = [...(Object.keys(chosen) as (keyof Assignments)[]), ...(line.stateWithholdingsOverriddenIndicator ? ofState : [])];
  return names.length > 0 ? pick(line.toRecord(), names) : undefined;
}
