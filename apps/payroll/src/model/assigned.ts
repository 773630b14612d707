import type { Assignments, ClientPayComponent, PayComponentRecord } from '@vandrel/payroll/records';
import { isEqual, pick, pickBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import { type PayComponent, usualAssignments } from './pay-component';
import type { PayrollCheck } from './payroll-check';

/** The fields for the state in which pay is taxed, if it differs from the check's. */
const taxStateFields = [
  'stateWithholdingStates',
  'stateWithholdingsOverriddenIndicator',
  'stateWithholdingsDefaultIndicator',
] as const;

/** The settings that all earnings in a row share. */
export type RowChoice = Partial<
  Assignments & Pick<PayComponentRecord, (typeof taxStateFields)[number]>
>;

/** Returns the earnings and other items in a row. Deductions apply to the whole check. */
export const earningsIn = (check: PayrollCheck, row: number): PayComponent[] =>
  [...(check.rows[row]?.values() ?? [])].filter(({ kind }) => kind !== 'deduction');

export function assign(check: PayrollCheck, row: number, choice: RowChoice): void {
  runInAction(() => {
    for (const line of earningsIn(check, row)) line.choose(choice);
  });
}

/**
 * Returns what was chosen for a row: for this earning before it was offered again, or for another
 * earning in the row.
 */
export function chosenAssignmentsFor(
  check: PayrollCheck,
  row: number,
  component: ClientPayComponent,
): Partial<PayComponentRecord> | undefined {
  const offeredLine = check.lineAt(component.clientPayComponentId.entityKey, row);
  if (offeredLine?.isUnused && offeredLine.rowChoice) return offeredLine.rowChoice;
  if (component.kind === 'deduction') return undefined;
  const lines = earningsIn(check, row);
  const line = lines.find((one) => !one.isUnused) ?? lines[0];
  if (!line) return undefined;
  const usual = usualAssignments(check.getWorker());
  const changedAssignments = pickBy(usual, (value, name) => !isEqual(line[name], value));
  const names = [
    ...(Object.keys(changedAssignments) as (keyof Assignments)[]),
    ...(line.stateWithholdingsOverriddenIndicator ? taxStateFields : []),
  ];
  return names.length > 0 ? pick(line.toRecord(), names) : undefined;
}
