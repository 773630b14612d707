import { mapValues, memoize } from 'es-toolkit';
import { emptyLine } from '../src/empty-line/empty-line';
import type {
  CheckKind,
  CheckRecord,
  CheckWithholdingsRecord,
  ClientPayComponent,
  Figure,
  PayComponentRecord,
} from '../src/records/records';
import { exact, figureToSend, isZero, orZero, smaller, sumOf, zero } from './amounts';
import { payComponent } from './companies/catalogue';
import { type Payee, taxesFor } from './companies/payees';
import type { KeptPayPeriod } from './pay-periods';

/** Made once: of thousands of payees there are tens of thousands of lines. */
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
  const { homeOrganization, homeJob, homeLaborAssignment, hasAutoDist, allPayRates, shift = null } = payee.worker ?? {};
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
/** Out of what the page asks for; a regular one where it asks for nothing. */
export function checkKindOf({ checkType, checkEntryMethod }: Partial<CheckKind>): CheckKind | undefined {
  if (!checkType) return regularCheck;
  const known = Object.hasOwn(methods, checkType) ? methods[checkType] : [];
  const method = checkEntryMethod ?? known[0]!;
  return known.includes(method) ? { checkType, checkEntryMethod: method } : undefined;
}

/** What has been withheld by hand is written down, tax by tax. */
const written = (taxes: CheckWithholdingsRecord): CheckWithholdingsRecord =>
  mapValues(taxes, (some) =>
    some.map((tax) => ({ ...tax, selectedCalculationMethod: { type: 'OVERRIDE' as const, rate: null }, amount: 0 })),
  );

const usuallyCollected = exact(20);

const isShare = ({ calcTypeId }: ClientPayComponent) => calcTypeId === 'PERCENTAGE';

/**
 * A payroll pays and takes fixed amounts once: what `others` have of them isn’t left for a further regular check. Where a small bonus came
 * first, that may be part of a deduction. Outside the schedule, where there are no `others`, people have only shares of their pay.
 */
export function remainingRecurringPay(recurring: Payee['recurring'], others: readonly CheckRecord[] | undefined): Payee['recurring'] {
  const left = ([id, figure]: [string, Figure]): [string, Figure][] => {
    if (isShare(payComponent(id)!)) return [[id, figure]];
    const lines = others?.flatMap(({ payComponents }) => payComponents.filter((one) => one.clientPayCompId === id));
    const had = lines?.map(({ kind, blocked, overrideAmount, amount }) => {
      const isSettled = kind === 'earning' || blocked || (overrideAmount !== null && isZero(exact(overrideAmount)));
      return isSettled ? figure : (overrideAmount ?? amount);
    });
    const rest = exact(figure).minus(sumOf(had ?? [figure]));
    return rest.isGreaterThan(zero) ? [[id, figureToSend(rest)]] : [];
  };
  return Object.fromEntries(Object.entries(recurring).flatMap(left));
}

/** Of the first check that the service itself makes. */
export const firstCheckId = (payPeriod: KeptPayPeriod, payee: Payee) => `first-${payPeriod.primaryId.entityKey}-${payee.pk}`;
/** Of one that is offered: another each time, as with all that nobody has saved yet. */
export const offeredCheckId = (payPeriod: KeptPayPeriod, payee: Payee) => `${firstCheckId(payPeriod, payee)}-${crypto.randomUUID()}`;

/** A check that is ready to be filled in: with what every check of the payee has, and nothing else. */
export function newCheck(payee: Payee, correlationId: string, kind = regularCheck, recurringPay = payee.recurring): CheckRecord {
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
    // The same id each time, so that the page knows the line again when it is saved.
    return line(component, payee, `${correlationId}-${id}`, { ...value, ...arrears });
  });
  return {
    id: { correlationId },
    checkSequenceNumber: 0,
    checkType: { value: payee.agencyInfo ? 'VENDOR' : checkType },
    checkParameters: {
      checkEntryMethod,
      ...(checkType === 'PRE_CALCD' && { taxFrequency: payee.taxFrequency }),
      ...(checkType !== 'REGULAR' && { printContentType: { value: 'NEGOTIABLE_CHECK' }, printLocationType: { value: 'VANDREL' } }),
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
    // Beside the regular check nothing is taken a second time.
    payComponents: checkType === 'REGULAR' ? recurring : [],
    checkWithholdings: checkType === 'MANUAL' ? written(taxes) : taxes,
  };
}
