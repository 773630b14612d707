import { BigDecimal } from '@vandrel/framework/big-decimal';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import type {
  CheckRecord,
  DepositInstruction,
  DistributionShare,
  PayComponentRecord,
  WithholdingRecord,
} from '@vandrel/payroll/records';
import { isEqual, keyBy } from 'es-toolkit';
import { DepositLine } from './deposit-line';
import { PayComponent } from './pay-component';
import type { PayrollCheck } from './payroll-check';
import type { Withholding } from './withholding';

/**
 * A check as the service has it now. It includes the distribution of its pay, if that is changed
 * here.
 */
export interface CurrentCheckRecord extends CheckRecord {
  distribution?: readonly DistributionShare[];
}

type Part = PayComponent | PayrollCheck | Withholding | DepositLine;

/** A value that somebody else has saved since this page loaded it. Saving here would replace it. */
export interface EditConflict {
  /** The line, tax or account with the conflict, or the check itself. */
  part: Part;
  name: string;
  /** The same part as the service has it now. */
  currentPart: unknown;
  /** The value that was saved elsewhere. Null if the user may not see it. */
  savedValue: unknown;
  ownValue: unknown;
}

const places = ['job', 'laborAssignment', 'organization'] as const;
const entries = ['hours', 'units', 'overrideAmount'] as const;
/**
 * True if both have the same entries and assignments. Two users probably entered the same time
 * sheet.
 */
const isAlike = (line: PayComponent, record: PayComponentRecord) =>
  places.every((name) => line[name]?.id === record[name]?.id) &&
  entries.every((name) =>
    (line[name] ?? BigDecimal.ZERO).equals(bigDecimalOf(record[name]) ?? BigDecimal.ZERO),
  );

/**
 * Matches the lines of a check with these records. A new line matches a record of the same pay
 * component in the same row, whoever saved it, so that nobody is paid twice. Below the first row,
 * all entries must be equal as well, because other users may have entered something else. That is
 * not needed if the service identifies saved lines by `id` alone.
 */
export function recordsByLine(
  check: PayrollCheck,
  records: readonly PayComponentRecord[],
): ReadonlyMap<PayComponent, PayComponentRecord> {
  const found = new Map<PayComponent, PayComponentRecord>();
  const find = (record: PayComponentRecord, isIt: (line: PayComponent) => boolean) => {
    const line = check.payComponents.find((one) => !found.has(one) && isIt(one));
    if (line) found.set(line, record);
    return line !== undefined;
  };
  const others = records.filter(
    (record) =>
      !find(
        record,
        ({ id, correlationId }) =>
          correlationId === record.correlationId || (id !== null && id === record.id),
      ),
  );
  const isSame = (line: PayComponent, { clientPayCompId, displaySeq }: PayComponentRecord) =>
    line.isNewPayComp() &&
    line.clientPayCompId === clientPayCompId &&
    line.displaySeq === displaySeq;
  for (const record of others) {
    const isKnown = record.displaySeq === 0 || record.correlationId === record.id;
    find(record, (line) => isSame(line, record) && (isKnown || isAlike(line, record)));
  }
  return found;
}

/**
 * Matches the accounts of a check with these records. If two accounts end in the same digits, their
 * order decides.
 */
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

export function partsWithRecords(
  check: PayrollCheck,
  record: CheckRecord,
): [part: Part, now: any][] {
  const { payComponents, depositInstructions, checkWithholdings } = record;
  const lines = recordsByLine(check, payComponents);
  const accounts = recordsByAccount(check, depositInstructions);
  const taxes = keyBy(
    Object.values(checkWithholdings ?? {}).flat() as WithholdingRecord[],
    (tax) => tax.id,
  );
  return [
    [check, record],
    ...check.depositInstructions.map((line): [Part, unknown] => [line, accounts.get(line)]),
    ...check.withholdings.map((tax): [Part, unknown] => [tax, taxes[tax.id]]),
    ...check.payComponents.map((line): [Part, unknown] => [line, lines.get(line)]),
  ];
}

const spreadIn = (shares: readonly DistributionShare[]) =>
  shares.map(({ to, percent }) => `${to.id} ${Number(percent)}`).sort();

/**
 * Returns the conflicts of a check. Changes that were sent from this page without a response don't
 * count.
 */
export function editConflictsIn(check: PayrollCheck, record: CurrentCheckRecord): EditConflict[] {
  const isDeletedThere = (part: Part) =>
    part instanceof PayComponent &&
    !part.isNewPayComp() &&
    !part.deleted &&
    !record.payComponents.some(({ id }) => id === part.id);
  const found = partsWithRecords(check, record).flatMap(([part, now]): EditConflict[] => {
    // Accounts are always sent together, so a change to one concerns them all.
    const isConcerned = now
      ? !(part instanceof DepositLine) || check.hasChangedAccounts
      : isDeletedThere(part);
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
  const isKnown = () =>
    [own, ...known.possible].some((one) => one && isEqual(spreadIn(one), spreadIn(saved!)));
  const isSpreadThere = own && known.latest && saved && !isKnown();
  return isSpreadThere
    ? [
        ...found,
        {
          part: check,
          name: 'distribution',
          currentPart: record,
          savedValue: saved,
          ownValue: own,
        },
      ]
    : found;
}
