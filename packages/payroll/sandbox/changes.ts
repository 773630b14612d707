import { BigDecimal } from '@vandrel/framework/big-decimal';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { pick } from 'es-toolkit';
import type {
  AssignmentReference,
  CheckChanges,
  CheckKind,
  CheckRecord,
  DepositInstruction,
  JobOrAssignmentRecord,
  NumberOrText,
  PartChanges,
  PayComponentRecord,
  WithholdingRecord,
} from '../src/records/records';
import { decimalOf, orZero, sumOf, zero } from './amounts';
import type { PayrollBook } from './book';
import { isVoid } from './calculate';
import { newLine, validCheckKind } from './checks';
import type { Payee } from './companies/payees';
import type { Refusal } from './messages';
import type { KeptPayPeriod } from './pay-periods';
import { methodToStore } from './tax-records';
import { withholdingIdOf } from './taxes';

/**
 * The fields that the page may change, and which of them are figures. The service sets all others.
 */
const checkFields = [
  'checkParameters',
  'overdStartDate',
  'overdEndDate',
  'isDirectDepositBlocked',
  'isTimeOffBlocked',
  'locallyPrintedIndicator',
] as const;
const checkFigures = ['amount', 'netPayAmount'] as const;
const lineFields = [
  'displaySeq',
  'deleted',
  'blocked',
  'memoOnly',
  'lineDate',
  'classCode',
  'grossUpToEarningIndicator',
  'stateWithholdingStates',
  'stateWithholdingsOverriddenIndicator',
  'stateWithholdingsDefaultIndicator',
  'organization',
  'job',
  'laborAssignment',
  'useAutoDistribution',
  'localTaxes',
  'shift',
  'blockArrearsCollectionIndicator',
] as const;
const lineFigures = [
  'hours',
  'units',
  'overrideRate',
  'overrideOvertimeFactor',
  'overrideAmount',
  'percent',
  'additionalRate',
  'additionalAmountOverride',
  'shortfallCollectionAmount',
] as const;
const taxFields = ['selectedCalculationMethod', 'doNotWithhold'] as const;
const taxFigures = [
  'amount',
  'percent',
  'overrideAdditionalAmount',
  'overrideAdditionalPercent',
  'percentOfEarningsTaxed',
  'allocation',
] as const;

const largestFigure = new BigDecimal('9999999.99');

/**
 * Fields that the page may send, but that aren't changes. They describe new records, or the service
 * sets them itself.
 */
const ignoredFields = [
  'id',
  'clientPayCompId',
  'checkType',
  'templateId',
  'depositInstructions',
  'shiftDifferential',
];

class Refused extends Error {
  constructor(readonly refusal: Refusal) {
    super(refusal.id);
  }
}

/** Copies the changed fields to the record. `name` is used in error messages. */
function applyChanges<R extends object>(
  target: R,
  changes: Partial<R>,
  fields: readonly (keyof R)[],
  figures: readonly (keyof R)[],
  name: string,
) {
  const allowedFields: readonly unknown[] = [...fields, ...figures, ...ignoredFields];
  const forbiddenField = Object.keys(changes).find((field) => !allowedFields.includes(field));
  if (forbiddenField) throw new Refused({ id: 'FIELD107', args: [forbiddenField, name] });
  for (const field of fields)
    if (Object.hasOwn(changes, field)) target[field] = changes[field] as R[typeof field];
  for (const field of figures) {
    if (!Object.hasOwn(changes, field)) continue;
    target[field] = validFigure(changes[field] as NumberOrText | null, name) as R[typeof field];
  }
}

function validFigure(figure: NumberOrText | null, name: string): NumberOrText | null {
  try {
    const value = orZero(figure);
    const isTooLarge =
      value.isGreaterThan(largestFigure) || value.isLessThan(zero.minus(largestFigure));
    if (!isTooLarge) return figure === null ? null : value.toJSON();
  } catch {
    // The text isn't a number.
  }
  throw new Refused({ id: 'FIGURE105', args: [name] });
}

/**
 * Applies a changed assignment, with the company's current data and the rate that applies there.
 */
export function applyAssignmentChanges(
  target: PayComponentRecord,
  changes: Partial<PayComponentRecord>,
  { worker }: Payee,
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
) {
  const { assignmentChoices } = book;
  const firstDay = payPeriod.startDate.day;
  const lastDay = payPeriod.checkDate.day;
  const currentAssignment = (
    available: readonly (JobOrAssignmentRecord & { fullName?: string })[],
    wanted: AssignmentReference | null,
  ): JobOrAssignmentRecord | null => {
    if (!wanted) return null;
    const assignment = available.find(({ id }) => id === wanted.id);
    if (!assignment) throw new Refused({ id: 'CHARGE122', args: [wanted.name] });
    const { id, name, fullName = name, shift } = assignment;
    return { id, name: fullName, ...(shift && { shift }) };
  };
  if (changes.job !== undefined)
    target.job = currentAssignment(assignmentChoices.jobs(firstDay, lastDay), changes.job);
  if (changes.laborAssignment !== undefined)
    target.laborAssignment = currentAssignment(
      assignmentChoices.laborAssignments(firstDay, lastDay),
      changes.laborAssignment,
    );
  if (changes.organization !== undefined) {
    target.organization = currentAssignment(assignmentChoices.departments, changes.organization);
    const { payRateTypeId, overtimeFactor } = target;
    const department = worker?.organizationRates?.find(
      ({ organization }) => organization.id === target.organization?.id,
    );
    const rate = department?.rates[payRateTypeId] ?? worker?.allPayRates?.[payRateTypeId];
    if (rate && overtimeFactor && payRateTypeId !== 'AMOUNT')
      target.rate = decimalOf(rate).times(decimalOf(overtimeFactor)).round(4).toJSON();
  }
  if (changes.shift === undefined) return;
  const shift = assignmentChoices.shifts.find(({ name }) => name === changes.shift);
  if (changes.shift && !shift) throw new Refused({ id: 'CHARGE122', args: [changes.shift] });
  // The worker's own shift is already included in their rate.
  target.shiftDifferential =
    shift && shift.name !== worker?.shift ? pick(shift, ['diffAmount', 'diffPercentage']) : null;
}

/**
 * Applies the amounts for the accounts. Only workers can change the accounts themselves. Accounts
 * with equal names are matched by their order.
 */
function changedDeposits(
  accounts: readonly DepositInstruction[],
  changes: readonly DepositInstruction[],
): DepositInstruction[] {
  const unusedChanges = new Set(changes);
  // The page omits empty fields if the service does.
  const isPercentage = ({ depositPercent = null }: Partial<DepositInstruction>) =>
    depositPercent !== null;
  const deposits = accounts.map((account) => {
    const change = [...unusedChanges].find(
      ({ name, ...figures }) =>
        name === account.name && isPercentage(figures) === isPercentage(account),
    );
    if (change) unusedChanges.delete(change);
    const { depositPercent, depositAmount } = change ?? account;
    return account.depositPercent === null
      ? { ...account, depositAmount: validFigure(depositAmount, account.name) }
      : { ...account, depositPercent: validFigure(depositPercent, account.name) };
  });
  const negative = deposits.find(({ depositPercent, depositAmount }) =>
    orZero(depositPercent ?? depositAmount).isLessThan(zero),
  );
  if (negative) throw new Refused({ id: 'FIGURE105', args: [negative.name] });
  const totalPercent = sumOf(deposits.map(({ depositPercent }) => depositPercent));
  if (totalPercent.isGreaterThan(decimalOf(100)))
    throw new Refused({ id: 'DEPOSIT120', args: [totalPercent.toString()] });
  return deposits;
}

function lineFor(
  book: PayrollBook,
  check: CheckRecord,
  payee: Payee,
  { id, correlationId = '', changes }: PartChanges<PayComponentRecord>,
) {
  const knownLine = check.payComponents.find(
    (line) => (id !== null && line.id === id) || line.correlationId === correlationId,
  );
  if (knownLine) return knownLine;
  const component = book.payComponent(changes.clientPayCompId ?? '');
  if (!component)
    throw new Refused({ id: 'PAYCOMP103', args: [changes.clientPayCompId ?? id ?? ''] });
  const addedLine = newLine(component, payee, correlationId);
  check.payComponents.push(addedLine);
  return addedLine;
}

/**
 * Returns the id of a tax. If the page sends a name, the id is made from name and state, because
 * the page creates some ids itself.
 */
const idOf = ({
  id,
  name,
  state = null,
}: PartChanges<WithholdingRecord> & Partial<Pick<WithholdingRecord, 'name' | 'state'>>) =>
  name ? withholdingIdOf({ name, state }) : id;

/**
 * Returns a changed copy of the check. The stored one stays unchanged. `drafts` are checks that are
 * saved together with it.
 */
export function draftOf(
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
  payee: Payee,
  sentCheck: CheckChanges,
  drafts: readonly CheckRecord[],
): CheckRecord | Refusal {
  const { id } = sentCheck;
  const storedCheck = book
    .checksOf(payPeriod, payee)
    .find(
      (check) =>
        (id.entityKey && check.id.entityKey === id.entityKey) ||
        check.id.correlationId === id.correlationId,
    );
  if ((id.entityKey && !storedCheck) || !id.correlationId) return { id: 'CHECK104' };
  if (storedCheck && isVoid(storedCheck)) return { id: 'VOID123' };
  const { checkType, checkParameters, templateId = null } = sentCheck.changes;
  const wantedKind = payee.agencyInfo
    ? {}
    : { checkType: checkType?.value as CheckKind['checkType'], ...checkParameters };
  const kind = validCheckKind(wantedKind);
  if (!kind) return { id: 'CHECK104' };
  const draft = storedCheck
    ? structuredClone(storedCheck)
    : { ...book.newCheck(payPeriod, payee, id.correlationId, kind, drafts), templateId };
  try {
    changeCheck(book, payPeriod, payee, draft, sentCheck);
    return draft;
  } catch (error) {
    if (error instanceof Refused) return error.refusal;
    throw error;
  }
}

function changeCheck(
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
  payee: Payee,
  check: CheckRecord,
  { changes, payComponents, withholdings = [] }: CheckChanges,
): void {
  applyChanges(check, changes, checkFields, checkFigures, payee.agencyInfo?.name ?? '');
  const { depositInstructions } = changes;
  if (depositInstructions)
    check.depositInstructions = changedDeposits(
      check.depositInstructions ?? [],
      depositInstructions,
    );
  for (const sentLine of payComponents) {
    const line = lineFor(book, check, payee, sentLine);
    // The service calculates the hours of a minimum wage adjustment, except on manual checks.
    const areHoursCalculated =
      check.checkType.value !== 'MANUAL' &&
      book.payComponent(line.clientPayCompId)?.minimumWageAdjustment;
    if (areHoursCalculated && sentLine.changes.hours)
      throw new Refused({ id: 'FIELD107', args: ['hours', line.name] });
    applyChanges(line, sentLine.changes, lineFields, lineFigures, line.name);
    applyAssignmentChanges(line, sentLine.changes, payee, book, payPeriod);
    const owed = orZero(line.arrearsBalance);
    if (orZero(line.shortfallCollectionAmount).isGreaterThan(owed))
      throw new Refused({ id: 'ARREARS125', args: [line.name, qelBigDecimalToCurrency(owed)] });
  }
  check.payComponents = check.payComponents.filter((line) => !line.deleted);

  const taxes = Object.values(check.checkWithholdings ?? {}).flat();
  for (const sentTax of withholdings) {
    const tax = taxes.find((known) => known.id === idOf(sentTax));
    if (!tax) continue;
    applyChanges(tax, sentTax.changes, taxFields, taxFigures, tax.name);
    if (tax.selectedCalculationMethod)
      tax.selectedCalculationMethod = methodToStore(tax.selectedCalculationMethod);
  }
}
