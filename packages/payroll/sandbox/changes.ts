import { BigDecimal } from '@vandrel/framework/big-decimal';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { pick } from 'es-toolkit';
import type {
  AssignmentReference,
  Charge,
  CheckChanges,
  CheckKind,
  CheckRecord,
  DepositInstruction,
  NumberOrText,
  PartChanges,
  PayComponentRecord,
  WithholdingRecord,
} from '../src/records/records';
import { exact, orZero, sumOf, zero } from './amounts';
import type { PayrollBook } from './book';
import { isVoid } from './calculate';
import { line, validCheckKind } from './checks';
import type { Payee } from './companies/payees';
import type { Refusal } from './messages';
import type { KeptPayPeriod } from './pay-periods';
import { keptMethod } from './tax-records';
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

const largest = new BigDecimal('9999999.99');

/**
 * Fields that the page may send, but that aren't changes. They describe new records, or the service
 * sets them itself.
 */
const told = [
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

function copy<R extends object>(
  target: R,
  changes: Partial<R>,
  fields: readonly (keyof R)[],
  figures: readonly (keyof R)[],
  name: string,
) {
  const unknown = Object.keys(changes).find(
    (field) => ![...fields, ...figures, ...told].includes(field),
  );
  if (unknown) throw new Refused({ id: 'FIELD107', args: [unknown, name] });
  for (const field of fields)
    if (Object.hasOwn(changes, field)) target[field] = changes[field] as R[typeof field];
  for (const field of figures) {
    if (!Object.hasOwn(changes, field)) continue;
    target[field] = payable(changes[field] as NumberOrText | null, name) as R[typeof field];
  }
}

function payable(figure: NumberOrText | null, name: string): NumberOrText | null {
  try {
    const value = orZero(figure);
    if (!value.isGreaterThan(largest) && !value.isLessThan(zero.minus(largest)))
      return figure === null ? null : value.toJSON();
  } catch {
    // The text isn't a number.
  }
  throw new Refused({ id: 'FIGURE105', args: [name] });
}

/**
 * Applies a changed assignment, with the company's current data and the rate that applies there.
 */
export function applyChargeChanges(
  target: PayComponentRecord,
  changes: Partial<PayComponentRecord>,
  { worker }: Payee,
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
) {
  const { chargeList } = book;
  const worked = [payPeriod.startDate.day, payPeriod.checkDate.day] as const;
  const known = (
    all: readonly (Charge & { fullName?: string })[],
    wished: AssignmentReference | null,
  ): Charge | null => {
    const one = wished && all.find(({ id }) => id === wished.id);
    if (wished && !one) throw new Refused({ id: 'CHARGE122', args: [wished.name] });
    return one
      ? { id: one.id, name: one.fullName ?? one.name, ...(one.shift && { shift: one.shift }) }
      : null;
  };
  if (changes.job !== undefined) target.job = known(chargeList.jobs(...worked), changes.job);
  if (changes.laborAssignment !== undefined)
    target.laborAssignment = known(chargeList.laborAssignments(...worked), changes.laborAssignment);
  if (changes.organization !== undefined) {
    target.organization = known(chargeList.departments, changes.organization);
    const there = worker?.organizationRates?.find(
      ({ organization }) => organization.id === target.organization?.id,
    );
    const rate = there?.rates[target.payRateTypeId] ?? worker?.allPayRates?.[target.payRateTypeId];
    if (rate && target.overtimeFactor && target.payRateTypeId !== 'AMOUNT') {
      target.rate = exact(rate).times(exact(target.overtimeFactor)).round(4).toJSON();
    }
  }
  if (changes.shift === undefined) return;
  const shift = chargeList.shifts.find(({ name }) => name === changes.shift);
  if (changes.shift && !shift) throw new Refused({ id: 'CHARGE122', args: [changes.shift] });
  // The worker's own shift is already included in their rate.
  target.shiftDifferential =
    shift && shift.name !== worker?.shift ? pick(shift, ['diffAmount', 'diffPercentage']) : null;
}

/**
 * Applies the amounts for the accounts. Only workers can change the accounts themselves. Accounts
 * with equal names are matched by their order.
 */
function divide(
  known: readonly DepositInstruction[],
  wished: readonly DepositInstruction[],
): DepositInstruction[] {
  const left = new Set(wished);
  // The page omits empty fields if the service does.
  const isShare = ({ depositPercent = null }: Partial<DepositInstruction>) =>
    depositPercent !== null;
  const lines = known.map((one) => {
    const own =
      [...left].find((other) => other.name === one.name && isShare(other) === isShare(one)) ?? one;
    left.delete(own);
    const { depositPercent, depositAmount } = own;
    return one.depositPercent === null
      ? { ...one, depositAmount: payable(depositAmount, one.name) }
      : { ...one, depositPercent: payable(depositPercent, one.name) };
  });
  const below = lines.find((one) =>
    orZero(one.depositPercent ?? one.depositAmount).isLessThan(zero),
  );
  if (below) throw new Refused({ id: 'FIGURE105', args: [below.name] });
  const shares = sumOf(lines.map((one) => one.depositPercent));
  if (shares.isGreaterThan(exact(100)))
    throw new Refused({ id: 'DEPOSIT120', args: [shares.toString()] });
  return lines;
}

function lineFor(
  book: PayrollBook,
  check: CheckRecord,
  payee: Payee,
  { id, correlationId = '', changes }: PartChanges<PayComponentRecord>,
) {
  const known = check.payComponents.find(
    (one) => (id !== null && one.id === id) || one.correlationId === correlationId,
  );
  if (known) return known;
  const component = book.payComponent(changes.clientPayCompId ?? '');
  if (!component)
    throw new Refused({ id: 'PAYCOMP103', args: [changes.clientPayCompId ?? id ?? ''] });
  const added = line(component, payee, correlationId);
  check.payComponents.push(added);
  return added;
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

/** Returns a changed copy of the check. The stored one stays unchanged. */
export function draftOf(
  book: PayrollBook,
  payPeriod: KeptPayPeriod,
  payee: Payee,
  changes: CheckChanges,
  others: readonly CheckRecord[],
): CheckRecord | Refusal {
  const { id, payComponents, withholdings = [] } = changes;
  const kept = book.checksOf(payPeriod, payee);
  const known = kept.find(
    (one) =>
      (id.entityKey && one.id.entityKey === id.entityKey) ||
      one.id.correlationId === id.correlationId,
  );
  if ((id.entityKey && !known) || !id.correlationId) return { id: 'CHECK104' };
  if (known && isVoid(known)) return { id: 'VOID123' };
  const { checkType, checkParameters } = changes.changes;
  const wished = payee.agencyInfo
    ? {}
    : { checkType: checkType?.value as CheckKind['checkType'], ...checkParameters };
  const kind = validCheckKind(wished);
  if (!kind) return { id: 'CHECK104' };
  const check =
    structuredClone(known) ?? book.newCheck(payPeriod, payee, id.correlationId, kind, others);
  try {
    copy(check, changes.changes, checkFields, checkFigures, payee.agencyInfo?.name ?? '');
    const { depositInstructions } = changes.changes;
    if (depositInstructions)
      check.depositInstructions = divide(check.depositInstructions ?? [], depositInstructions);
    if (!known) check.templateId = changes.changes.templateId ?? null;
    for (const one of payComponents) {
      const target = lineFor(book, check, payee, one);
      // The service calculates the hours of a minimum wage adjustment, except on manual checks.
      const isWorkedOut =
        check.checkType.value !== 'MANUAL' &&
        book.payComponent(target.clientPayCompId)?.minimumWageAdjustment;
      if (isWorkedOut && one.changes.hours)
        throw new Refused({ id: 'FIELD107', args: ['hours', target.name] });
      copy(target, one.changes, lineFields, lineFigures, target.name);
      applyChargeChanges(target, one.changes, payee, book, payPeriod);
      const isOwed = !orZero(target.shortfallCollectionAmount).isGreaterThan(
        orZero(target.arrearsBalance),
      );
      if (!isOwed)
        throw new Refused({
          id: 'ARREARS125',
          args: [target.name, qelBigDecimalToCurrency(orZero(target.arrearsBalance))],
        });
    }
    check.payComponents = check.payComponents.filter((one) => !one.deleted);
    for (const one of withholdings) {
      const tax = Object.values(check.checkWithholdings ?? {})
        .flat()
        .find((other) => other.id === idOf(one));
      if (!tax) continue;
      copy(tax, one.changes, taxFields, taxFigures, tax.name);
      if (tax.selectedCalculationMethod)
        tax.selectedCalculationMethod = keptMethod(tax.selectedCalculationMethod);
    }
    return check;
  } catch (error) {
    if (error instanceof Refused) return error.refusal;
    throw error;
  }
}
