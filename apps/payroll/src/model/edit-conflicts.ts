import { BigDecimal } from '@vandrel/framework/big-decimal';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import type { CheckRecord, DepositInstruction, DistributionShare, PayComponentRecord, WithholdingRecord } from '@vandrel/payroll/records';
import { isEqual, keyBy } from 'es-toolkit';
import { DepositLine } from './deposit-line';
import { PayComponent } from './pay-component';
import type { PayrollCheck } from './payroll-check';
import type { Withholding } from './withholding';

/** A check as the service has it by now, with how its pay is spread where that is about to be changed here. */
export interface CurrentCheckRecord extends CheckRecord {
  distribution?: readonly DistributionShare[];
}

type Part = PayComponent | PayrollCheck | Withholding | DepositLine;

/** A figure or choice that was saved elsewhere since this page has loaded it. A save from here would replace it. */
export interface EditConflict {
  /** A line, a tax, an account, or the check itself. */
  part: Part;
  name: string;
  /** The part as the service has it by now. */
  currentPart: unknown;
  /** Null where the user may not see it. */
  savedValue: unknown;
  ownValue: unknown;
}

const places = ['job', 'laborAssignment', 'organization'] as const;
const entries = ['hours', 'units', 'overrideAmount'] as const;
/** Both were typed from one time sheet. */
const isAlike = (line: PayComponent, record: PayComponentRecord) =>
  places.every((name) => line[name]?.id === record[name]?.id) &&
  entries.every((name) => (line[name] ?? BigDecimal.ZERO).equals(bigDecimalOf(record[name]) ?? BigDecimal.ZERO));

/**
 * The lines of a check that are among these records. One that is new here is the one that pays the same in the same row, whoever has saved
 * that: nobody is paid for it twice. Below the first row, others may have entered something else; there it is the same only with all that it
 * has, or where a service knows a stored line by its `id` alone.
 */
export function recordsByLine(check: PayrollCheck, records: readonly PayComponentRecord[]): ReadonlyMap<PayComponent, PayComponentRecord> {
  const found = new Map<PayComponent, PayComponentRecord>();
  const find = (record: PayComponentRecord, isIt: (line: PayComponent) => boolean) => {
    const line = check.payComponents.find((one) => !found.has(one) && isIt(one));
    if (line) found.set(line, record);
    return line !== undefined;
  };
  const others = records.filter(
    (record) => !find(record, ({ id, correlationId }) => correlationId === record.correlationId || (id !== null && id === record.id)),
  );
  const isSame = (line: PayComponent, { clientPayCompId, displaySeq }: PayComponentRecord) =>
    line.isNewPayComp() && line.clientPayCompId === clientPayCompId && line.displaySeq === displaySeq;
  for (const record of others) {
    const isKnown = record.displaySeq === 0 || record.correlationId === record.id;
    find(record, (line) => isSame(line, record) && (isKnown || isAlike(line, record)));
  }
  return found;
}

/** The accounts of a check that are among these records. Two may end in the same digits: then their order tells them apart. */
export function recordsByAccount(
  check: PayrollCheck,
  records: readonly DepositInstruction[] | null = [],
): ReadonlyMap<DepositLine, DepositInstruction> {
  const found = new Map<DepositLine, DepositInstruction>();
  for (const record of records ?? []) {
    const line = check.depositInstructions.find((one) => !found.has(one) && one.isOf(record));
    if (line) found.set(line, record);
  }
  return found;
}

/** Each part of a check, with what a record has of it. */
export function partsWithRecords(check: PayrollCheck, record: CheckRecord): [part: Part, now: any][] {
  const { payComponents, depositInstructions, checkWithholdings } = record;
  const lines = recordsByLine(check, payComponents);
  const accounts = recordsByAccount(check, depositInstructions);
  const taxes = keyBy(Object.values(checkWithholdings ?? {}).flat() as WithholdingRecord[], (tax) => tax.id);
  return [
    [check, record],
    ...check.depositInstructions.map((line): [Part, unknown] => [line, accounts.get(line)]),
    ...check.withholdings.map((tax): [Part, unknown] => [tax, taxes[tax.id]]),
    ...check.payComponents.map((line): [Part, unknown] => [line, lines.get(line)]),
  ];
}

const spreadIn = (shares: readonly DistributionShare[]) => shares.map(({ to, percent }) => `${to.id} ${Number(percent)}`).sort();

/** What has gone to the service from here, and was not answered yet, is nobody else's. */
export function editConflictsIn(check: PayrollCheck, record: CurrentCheckRecord): EditConflict[] {
  const isDeletedThere = (part: Part) =>
    part instanceof PayComponent && !part.isNewPayComp() && !part.deleted && !record.payComponents.some(({ id }) => id === part.id);
  const found = partsWithRecords(check, record).flatMap(([part, now]): EditConflict[] => {
    // Accounts are sent all together, or not at all.
    const isConcerned = now ? !(part instanceof DepositLine) || check.hasChangedAccounts : isDeletedThere(part);
    if (!isConcerned) return [];
    const names = part.conflictingFieldsIn(now, check.unansweredSave?.shownValues.get(part));
    return names.map((name) => ({
      part,
      name,
      currentPart: now,
      savedValue: now && part.valueIn(now, name),
      ownValue: part[name as keyof Part],
    }));
  });
  const { distribution: own, knownDistribution: known } = check;
  const { distribution: saved } = record;
  const isKnown = () => [own, ...known.possible].some((one) => one && isEqual(spreadIn(one), spreadIn(saved!)));
  const isSpreadThere = own && known.latest && saved && !isKnown();
  return isSpreadThere ? [...found, { part: check, name: 'distribution', currentPart: record, savedValue: saved, ownValue: own }] : found;
}
