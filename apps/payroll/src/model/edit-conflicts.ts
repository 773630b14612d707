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

const assignmentFields = ['job', 'laborAssignment', 'organization'] as const;
const entryFields = ['hours', 'units', 'overrideAmount'] as const;
/**
 * True if both have the same entries and assignments. Two users probably entered the same time
 * sheet.
 */
const hasSameEntries = (line: PayComponent, record: PayComponentRecord) =>
  assignmentFields.every((name) => line[name]?.id === record[name]?.id) &&
  entryFields.every((name) =>
    (line[name] ?? BigDecimal.ZERO).equals(bigDecimalOf(record[name]) ?? BigDecimal.ZERO),
  );

const hasSameId = (line: PayComponent, record: PayComponentRecord) =>
  line.correlationId === record.correlationId || (line.id !== null && line.id === record.id);

/** True for an unsaved line of the same pay component in the same row. */
const isNewLineFor = (line: PayComponent, record: PayComponentRecord) =>
  line.isNewPayComp() &&
  line.clientPayCompId === record.clientPayCompId &&
  line.displaySeq === record.displaySeq;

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
  const matches = new Map<PayComponent, PayComponentRecord>();
  const unmatchedRecords: PayComponentRecord[] = [];
  const freeLine = (fits: (line: PayComponent) => boolean) =>
    check.payComponents.find((line) => !matches.has(line) && fits(line));
  for (const record of records) {
    const line = freeLine((one) => hasSameId(one, record));
    if (line) matches.set(line, record);
    else unmatchedRecords.push(record);
  }
  for (const record of unmatchedRecords) {
    const mayDiffer = record.displaySeq === 0 || record.correlationId === record.id;
    const line = freeLine(
      (one) => isNewLineFor(one, record) && (mayDiffer || hasSameEntries(one, record)),
    );
    if (line) matches.set(line, record);
  }
  return matches;
}

/**
 * Matches the accounts of a check with these records. If two accounts end in the same digits, their
 * order decides.
 */
export function recordsByAccount(
  check: PayrollCheck,
  records: readonly DepositInstruction[] | null = [],
): ReadonlyMap<DepositLine, DepositInstruction> {
  const matches = new Map<DepositLine, DepositInstruction>();
  for (const record of records ?? []) {
    const line = check.depositInstructions.find((one) => !matches.has(one) && one.isOf(record));
    if (line) matches.set(line, record);
  }
  return matches;
}

interface PartWithRecord {
  part: Part;
  /** The same part as the service has it now. Undefined if it doesn't have it. */
  currentPart: any;
}

/** Returns the check itself and its accounts, taxes and lines, each with its record. */
export function partsWithRecords(check: PayrollCheck, record: CheckRecord): PartWithRecord[] {
  const { payComponents, depositInstructions, checkWithholdings } = record;
  const lines = recordsByLine(check, payComponents);
  const accounts = recordsByAccount(check, depositInstructions);
  const taxes = keyBy(
    Object.values(checkWithholdings ?? {}).flat() as WithholdingRecord[],
    (tax) => tax.id,
  );
  return [
    { part: check, currentPart: record },
    ...check.depositInstructions.map((line) => ({ part: line, currentPart: accounts.get(line) })),
    ...check.withholdings.map((tax) => ({ part: tax, currentPart: taxes[tax.id] })),
    ...check.payComponents.map((line) => ({ part: line, currentPart: lines.get(line) })),
  ];
}

/** Returns the shares as texts that can be compared, whatever their order. */
const comparableShares = (shares: readonly DistributionShare[]) =>
  shares.map(({ to, percent }) => `${to.id} ${Number(percent)}`).sort();

/**
 * True if the saved distribution differs from the one entered here, and also from those that this
 * page has loaded or sent.
 */
function hasDistributionConflict(
  { distribution: own, knownDistribution: known }: PayrollCheck,
  currentShares: readonly DistributionShare[],
): boolean {
  if (!own || !known.latest) return false;
  const savedShares = comparableShares(currentShares);
  return ![own, ...known.possible].some(
    (shares) => shares && isEqual(comparableShares(shares), savedShares),
  );
}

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
  // Accounts are always sent together, so a change to one concerns them all.
  const isReplaced = (part: Part) => !(part instanceof DepositLine) || check.hasChangedAccounts;
  const conflicts = partsWithRecords(check, record).flatMap(
    ({ part, currentPart }): EditConflict[] => {
      const isConcerned = currentPart ? isReplaced(part) : isDeletedThere(part);
      if (!isConcerned) return [];
      const sentValues = check.unansweredSave?.sentValues.get(part);
      return part.conflictingFieldsIn(currentPart, sentValues).map((name) => ({
        part,
        name,
        currentPart,
        savedValue: currentPart && part.valueIn(currentPart, name),
        ownValue: part[name as keyof Part],
      }));
    },
  );
  const { distribution: savedDistribution } = record;
  if (savedDistribution && hasDistributionConflict(check, savedDistribution)) {
    conflicts.push({
      part: check,
      name: 'distribution',
      currentPart: record,
      savedValue: savedDistribution,
      ownValue: check.distribution,
    });
  }
  return conflicts;
}
