import type { CheckRecord, DistributionShare, WithholdingRecord } from '@vandrel/payroll/records';
import { isEqual, keyBy } from 'es-toolkit';
import { DepositLine } from './deposit-line';
import { PayComponent } from './pay-component';
import type { PayrollCheck } from './payroll-check';
import type { Withholding } from './withholding';

/** A check as the service has it by now, with how its pay is spread where that is about to be changed here. */
export interface CheckElsewhere extends CheckRecord {
  distribution?: readonly DistributionShare[];
}

type Part = PayComponent | PayrollCheck | Withholding | DepositLine;

/** A figure or choice that was saved elsewhere since this page has loaded it. A save from here would replace it. */
export interface Overtaken {
  /** A line, a tax, an account, or the check itself. */
  part: Part;
  name: string;
  /** The part as the service has it by now. */
  now: unknown;
  /** Null where the user may not see it. */
  saved: unknown;
  own: unknown;
}

/** Each part of a check, with what a record has of it. */
export function partsIn(check: PayrollCheck, record: CheckRecord): [part: Part, now: any][] {
  const { payComponents, depositInstructions, checkWithholdings } = record;
  const lines = keyBy(payComponents, (line) => line.correlationId);
  const taxes = keyBy(Object.values(checkWithholdings ?? {}).flat() as WithholdingRecord[], (tax) => tax.id);
  return [
    [check, record],
    ...check.depositInstructions.map((line): [Part, unknown] => [line, depositInstructions?.find((one) => line.isOf(one))]),
    ...check.withholdings.map((tax): [Part, unknown] => [tax, taxes[tax.id]]),
    ...check.payComponents.map((line): [Part, unknown] => [line, lines[line.correlationId]]),
  ];
}

const spreadIn = (shares: readonly DistributionShare[]) => shares.map(({ to, percent }) => `${to.id} ${Number(percent)}`).sort();

/** What has gone to the service from here, and was not answered yet, is nobody else's. */
export function overtakenIn(check: PayrollCheck, record: CheckElsewhere): Overtaken[] {
  const isDeletedThere = (part: Part) =>
    part instanceof PayComponent && !part.isNewPayComp() && !part.deleted && !record.payComponents.some(({ id }) => id === part.id);
  const found = partsIn(check, record).flatMap(([part, now]): Overtaken[] => {
    // Accounts are sent all together, or not at all.
    const isConcerned = now ? !(part instanceof DepositLine) || check.isDivided : isDeletedThere(part);
    if (!isConcerned) return [];
    const names = part.overtakenBy(now, check.unanswered?.screen.get(part));
    return names.map((name) => ({ part, name, now, saved: now && part.valueIn(now, name), own: part[name as keyof Part] }));
  });
  const { distribution: own, knownDistribution: known } = check;
  const { distribution: saved } = record;
  const isSpreadThere = own && known && saved && ![own, known].some((one) => isEqual(spreadIn(one), spreadIn(saved)));
  return isSpreadThere ? [...found, { part: check, name: 'distribution', now: record, saved, own }] : found;
}
