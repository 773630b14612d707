import { mapValues, memoize } from 'es-toolkit';
import { emptyLine } from '../src/empty-line/empty-line';
import type {
  CheckKind,
  CheckRecord,
  CheckWithholdingsRecord,
  ClientPayComponent,
  NumberOrText,
  PayComponentRecord,
} from '../src/records/records';
import { decimalOf, figureToSend, isZero, orZero, smaller, sumOf, zero } from './amounts';
import { payComponent } from './companies/catalogue';
import { type Payee, taxesFor } from './companies/payees';
import type { KeptPayPeriod } from './pay-periods';

/** Cached, because thousands of payees have tens of thousands of lines. */
const emptyLineOf = memoize((component: ClientPayComponent): PayComponentRecord => {
  const { clientPayComponentId, directDepositIndicator: _direct, ...kind } = component;
  return { ...emptyLine, ...kind, clientPayCompId: clientPayComponentId.entityKey };
});

export function newLine(
  component: ClientPayComponent,
  payee: Payee,
  correlationId: string,
  values: Partial<PayComponentRecord> = {},
): PayComponentRecord {
  const { payRateTypeId, overtimeFactor } = component;
  const {
    homeOrganization,
    homeJob,
    homeLaborAssignment,
    hasAutoDist,
    allPayRates,
    shift = null,
  } = payee.worker ?? {};
  const line = { ...emptyLineOf(component), correlationId };
  if (homeOrganization) {
    line.organization = homeOrganization;
    line.job = homeJob ?? null;
    line.laborAssignment = homeLaborAssignment ?? null;
    line.useAutoDistribution = hasAutoDist ?? false;
  }
  const rate = allPayRates?.[payRateTypeId];
  if (rate && overtimeFactor && payRateTypeId !== 'AMOUNT') {
    line.rate = figureToSend(decimalOf(rate).times(decimalOf(overtimeFactor)).round(4));
    line.shift = shift;
  }
  return Object.assign(line, values);
}

const regularCheck: CheckKind = { checkType: 'REGULAR', checkEntryMethod: 'ENTERED' };
const entryMethods: Record<CheckKind['checkType'], readonly CheckKind['checkEntryMethod'][]> = {
  REGULAR: ['ENTERED'],
  PRE_CALCD: ['NTOG', 'GTON'],
  MANUAL: ['ENTERED'],
};
/**
 * Returns the requested kind of check. Without a type, it is a regular check. Undefined if the
 * combination is invalid.
 */
export function validCheckKind({
  checkType,
  checkEntryMethod,
}: Partial<CheckKind>): CheckKind | undefined {
  if (!checkType) return regularCheck;
  const validMethods = Object.hasOwn(entryMethods, checkType) ? entryMethods[checkType] : [];
  const method = checkEntryMethod ?? validMethods[0]!;
  return validMethods.includes(method) ? { checkType, checkEntryMethod: method } : undefined;
}

/** Returns the taxes of a manual check. Each is a fixed amount. */
const fixedTaxes = (taxes: CheckWithholdingsRecord): CheckWithholdingsRecord =>
  mapValues(taxes, (list) =>
    list.map((tax) => ({
      ...tax,
      selectedCalculationMethod: { type: 'OVERRIDE' as const, rate: null },
      amount: 0,
    })),
  );

/** How much of its arrears a deduction collects by default. */
const usuallyCollected = decimalOf(20);

const isPercentage = ({ calcTypeId }: ClientPayComponent) => calcTypeId === 'PERCENTAGE';

/**
 * Returns the recurring pay and deductions that a further regular check still gets. A payroll
 * applies fixed amounts only once, so the part on `others` is subtracted. If a small bonus came
 * first, it may have covered only part of a deduction. Payrolls outside the schedule have no
 * `others`, and apply only percentages.
 */
export function remainingRecurringPay(
  recurring: Payee['recurringFigures'],
  others: readonly CheckRecord[] | undefined,
): Payee['recurringFigures'] {
  const remainingOf = (id: string, figure: NumberOrText): NumberOrText | undefined => {
    if (isPercentage(payComponent(id)!)) return figure;
    if (!others) return undefined;
    const appliedLines = others
      .flatMap(({ payComponents }) => payComponents)
      .filter(({ clientPayCompId }) => clientPayCompId === id);
    const appliedAmounts = appliedLines.map(({ kind, blocked, overrideAmount, amount }) => {
      const isSetToZero = overrideAmount !== null && isZero(decimalOf(overrideAmount));
      const isSettled = kind === 'earning' || blocked || isSetToZero;
      return isSettled ? figure : (overrideAmount ?? amount);
    });
    const remaining = decimalOf(figure).minus(sumOf(appliedAmounts));
    return remaining.isGreaterThan(zero) ? figureToSend(remaining) : undefined;
  };
  const figures = Object.entries(recurring).map(([id, figure]) => [id, remainingOf(id, figure)]);
  return Object.fromEntries(figures.filter(([, figure]) => figure !== undefined));
}

/** Returns the id of the first check that the service creates for a payee. */
export const firstCheckId = (payPeriod: KeptPayPeriod, payee: Payee) =>
  `first-${payPeriod.primaryId.entityKey}-${payee.pk}`;
/**
 * Returns the id of an offered check. It is different each time, like all ids of unsaved checks.
 */
export const offeredCheckId = (payPeriod: KeptPayPeriod, payee: Payee) =>
  `${firstCheckId(payPeriod, payee)}-${crypto.randomUUID()}`;

/** Returns a new check that has only the payee's recurring pay and deductions. */
export function newCheck(
  payee: Payee,
  correlationId: string,
  kind = regularCheck,
  recurringPay = payee.recurringFigures,
): CheckRecord {
  const { checkType, checkEntryMethod } = kind;
  const taxes = taxesFor(payee);
  const recurring = Object.entries(recurringPay).map(([id, figure]) => {
    const component = payComponent(id)!;
    const value = isPercentage(component) ? { percent: figure } : { amount: figure };
    const owed = orZero(payee.arrears?.[id]);
    const arrears = !isZero(owed) && {
      arrearsBalance: figureToSend(owed),
      shortfallCollectionAmount: figureToSend(smaller(owed, usuallyCollected)),
    };
    // The id is always the same, so that the page recognizes the line after a save.
    return newLine(component, payee, `${correlationId}-${id}`, { ...value, ...arrears });
  });
  return {
    id: { correlationId },
    checkSequenceNumber: 0,
    checkType: { value: payee.agencyInfo ? 'VENDOR' : checkType },
    checkParameters: {
      checkEntryMethod,
      ...(checkType === 'PRE_CALCD' && { taxFrequency: payee.taxFrequency }),
      ...(checkType !== 'REGULAR' && {
        printContentType: { value: 'NEGOTIABLE_CHECK' },
        printLocationType: { value: 'VANDREL' },
      }),
    },
    checkNumber: null,
    originalCheckNumber: null,
    alternateID: null,
    templateId: null,
    overdStartDate: null,
    overdEndDate: null,
    isDirectDepositBlocked: false,
    isTimeOffBlocked: false,
    locallyPrintedIndicator: false,
    printCheckDate: null,
    depositInstructions: checkType === 'REGULAR' ? payee.deposits : [],
    amount: null,
    grossAmount: null,
    taxAmount: null,
    deductionAmount: null,
    netPayAmount: null,
    // Only regular checks have recurring lines. Otherwise deductions would be taken twice.
    payComponents: checkType === 'REGULAR' ? recurring : [],
    checkWithholdings: checkType === 'MANUAL' ? fixedTaxes(taxes) : taxes,
  };
}
