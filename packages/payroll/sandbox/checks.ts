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
import { exact, figureToSend, isZero, orZero, smaller, sumOf, zero } from './amounts';
import { payComponent } from './companies/catalogue';
import { type Payee, taxesFor } from './companies/payees';
import type { KeptPayPeriod } from './pay-periods';

/** Cached, because thousands of payees have tens of thousands of lines. */
const emptyLineOf = memoize((component: ClientPayComponent): PayComponentRecord => {
  const { clientPayComponentId, directDepositIndicator: _direct, ...kind } = component;
  return { ...emptyLine, ...kind, clientPayCompId: clientPayComponentId.entityKey };
});

export function line(
  component: ClientPayComponent,
  payee: Payee,
  correlationId: string,
  more: Partial<PayComponentRecord> = {},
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
  const own = { ...emptyLineOf(component), correlationId };
  if (homeOrganization) {
    own.organization = homeOrganization;
    own.job = homeJob ?? null;
    own.laborAssignment = homeLaborAssignment ?? null;
    own.useAutoDistribution = hasAutoDist ?? false;
  }
  const rate = allPayRates?.[payRateTypeId];
  if (rate && overtimeFactor && payRateTypeId !== 'AMOUNT') {
    own.rate = figureToSend(exact(rate).times(exact(overtimeFactor)).round(4));
    own.shift = shift;
  }
  return Object.assign(own, more);
}

const regularCheck: CheckKind = { checkType: 'REGULAR', checkEntryMethod: 'ENTERED' };
const methods: Record<CheckKind['checkType'], readonly CheckKind['checkEntryMethod'][]> = {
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
  const known = Object.hasOwn(methods, checkType) ? methods[checkType] : [];
  const method = checkEntryMethod ?? known[0]!;
  return known.includes(method) ? { checkType, checkEntryMethod: method } : undefined;
}

/** Returns the taxes of a manual check. Each is a fixed amount. */
const written = (taxes: CheckWithholdingsRecord): CheckWithholdingsRecord =>
  mapValues(taxes, (some) =>
    some.map((tax) => ({
      ...tax,
      selectedCalculationMethod: { type: 'OVERRIDE' as const, rate: null },
      amount: 0,
    })),
  );

const usuallyCollected = exact(20);

const isShare = ({ calcTypeId }: ClientPayComponent) => calcTypeId === 'PERCENTAGE';

/**
 * Returns the recurring pay and deductions that a further regular check still gets. A payroll
 * applies fixed amounts only once, so the part on `others` is subtracted. If a small bonus came
 * first, it may have covered only part of a deduction. Payrolls outside the schedule have no
 * `others`, and apply only percentages.
 */
export function remainingRecurringPay(
  recurring: Payee['recurring'],
  others: readonly CheckRecord[] | undefined,
): Payee['recurring'] {
  const left = ([id, figure]: [string, NumberOrText]): [string, NumberOrText][] => {
    if (isShare(payComponent(id)!)) return [[id, figure]];
    const lines = others?.flatMap(({ payComponents }) =>
      payComponents.filter((one) => one.clientPayCompId === id),
    );
    const had = lines?.map(({ kind, blocked, overrideAmount, amount }) => {
      const isSettled =
        kind === 'earning' || blocked || (overrideAmount !== null && isZero(exact(overrideAmount)));
      return isSettled ? figure : (overrideAmount ?? amount);
    });
    const rest = exact(figure).minus(sumOf(had ?? [figure]));
    return rest.isGreaterThan(zero) ? [[id, figureToSend(rest)]] : [];
  };
  return Object.fromEntries(Object.entries(recurring).flatMap(left));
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
  recurringPay = payee.recurring,
): CheckRecord {
  const { checkType, checkEntryMethod } = kind;
  const taxes = taxesFor(payee);
  const recurring = Object.entries(recurringPay).map(([id, figure]) => {
    const component = payComponent(id)!;
    const value = isShare(component) ? { percent: figure } : { amount: figure };
    const owed = orZero(payee.arrears?.[id]);
    const arrears = !isZero(owed) && {
      arrearsBalance: figureToSend(owed),
      shortfallCollectionAmount: figureToSend(smaller(owed, usuallyCollected)),
    };
    // The id is always the same, so that the page recognizes the line after a save.
    return line(component, payee, `${correlationId}-${id}`, { ...value, ...arrears });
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
    checkWithholdings: checkType === 'MANUAL' ? written(taxes) : taxes,
  };
}
