import {
  asSeen,
  canSeeLastDigits,
  type Guards,
  maskNumbers,
  type Rights,
} from '@vandrel/framework/rights';
import { mapValues } from 'es-toolkit';
import type {
  CheckRecord,
  CheckWithholdingsRecord,
  JobOrAssignmentRecord,
  NumberOrText,
  PaidPayeesAnswer,
  PayComponentRecord,
  PayeeRecord,
  PayPeriodWithTotalsAnswer,
  PayrollTotalsRecord,
  ShiftRecord,
  SubmissionState,
  TotalsRecord,
  WireTransfer,
  WithholdingRecord,
  WorkerRecord,
} from '../records/records';
import { areTotalsMasked, type payRightCodes } from './pay-rights';

// Defines which payroll data the user may see. Every request that returns pay must use one of these
// tables.

type Code = keyof typeof payRightCodes;
type PayGuards<Answer> = Guards<Answer, Code>;
type PayRights = Rights<Code>;

/**
 * Hides the total pay of several payees, and what the company has to pay for it, without the right
 * to see totals.
 */
export const totalGuard = (
  amount: NumberOrText,
  { pay, overrides, calculated, totals, version }: PayRights,
) => (areTotalsMasked([pay, overrides, calculated], totals, version.enabled) ? null : amount);
const totals: PayGuards<TotalsRecord> = { amount: totalGuard };
const payPeriodWithTotals = {
  totals: (all: PayPeriodWithTotalsAnswer['totals'], rights: PayRights) =>
    mapValues(all, (ofGroup) => asSeen(rights, totals, ofGroup)),
};

const taxId = (number: string, { taxIds }: PayRights) =>
  canSeeLastDigits(taxIds) ? maskNumbers(number, taxIds) : null;

const shift: PayGuards<ShiftRecord> = { diffAmount: 'pay', diffPercentage: 'pay' };
const jobOrAssignment: PayGuards<JobOrAssignmentRecord> = { shift };

const worker: PayGuards<WorkerRecord> = {
  ssn: taxId,
  fein: taxId,
  rate: 'pay',
  allPayRates: 'pay',
  organizationRates: 'pay',
  defaultSplitPayRate: 'pay',
  homeJob: jobOrAssignment,
  homeLaborAssignment: jobOrAssignment,
};

/** All figures that a line is calculated from, except for hours and units. */
const line: PayGuards<PayComponentRecord> = {
  rate: 'pay',
  overrideRate: 'pay',
  overtimeFactor: 'pay',
  overrideOvertimeFactor: 'pay',
  shiftDifferential: 'pay',
  amount: 'pay',
  overrideAmount: 'pay',
  percent: 'pay',
  additionalRate: 'pay',
  additionalAmount: 'pay',
  additionalAmountOverride: 'pay',
  arrearsBalance: 'pay',
  shortfallCollectionAmount: 'pay',
  job: jobOrAssignment,
  laborAssignment: jobOrAssignment,
};
/** The figures to hide on a line that the page adds to a check with hidden pay. */
export const payFigures = Object.keys(line).filter(
  (name) => line[name as keyof typeof line] === 'pay',
);

/**
 * Returns the guards for taxes. On a pre-calculated check, they count as figures of the check. On
 * others, they override the worker's settings.
 */
export function taxGuards(isPrecalculated: boolean): PayGuards<CheckWithholdingsRecord> {
  const right = isPrecalculated ? 'calculated' : 'overrides';
  // Missing figures stay missing, because the view shows the tax differently without one.
  const figure = (value: NumberOrText, rights: PayRights) =>
    rights[right].isMasked ? null : value;
  const tax: PayGuards<WithholdingRecord> = {
    taxAmount: ['pay', right],
    amount: figure,
    percent: figure,
    additionalAmount: figure,
    overrideAdditionalAmount: figure,
    additionalPercent: figure,
    overrideAdditionalPercent: figure,
  };
  return { federalWithholdings: tax, stateWithholdings: tax, localWithholdings: tax };
}
const isPrecalculated = ({ checkType }: CheckRecord) => checkType?.value === 'PRE_CALCD';

const check: PayGuards<CheckRecord> = {
  grossAmount: 'pay',
  taxAmount: 'pay',
  deductionAmount: 'pay',
  netPayAmount: 'pay',
  payComponents: line,
  depositInstructions: {
    name: (account, { workerAccounts }) => maskNumbers(account, workerAccounts),
    depositAmount: 'pay',
  },
  checkWithholdings: (taxes, rights, record) =>
    asSeen(rights, taxGuards(isPrecalculated(record)), taxes),
};
const payee: PayGuards<PayeeRecord> = { worker, totals: { amount: 'pay' }, checks: check };
const paidPayees: PayGuards<PaidPayeesAnswer> = { ...payPeriodWithTotals, payees: payee };

const wire: PayGuards<WireTransfer> = { wireTransferAmount: totalGuard };
const submission: PayGuards<SubmissionState> = {
  holds: { wireTransfer: wire },
  submission: { submitPayrollResponse: wire },
};

const payrollTotals: PayGuards<PayrollTotalsRecord> = {
  checkTotals: {
    totalEarnings: totalGuard,
    totalMiscellaneous: totalGuard,
    miscellaneous: { amount: totalGuard },
  },
  payrollTotal: { earningsDecimal: totalGuard },
  vendorTotalDecimal: totalGuard,
};

export const guards = {
  payees: payee,
  checks: payee,
  payeesToAdd: payee,
  addPayees: payee,
  addChecks: payee,
  autoPay: paidPayees,
  payStandard: paidPayees,
  workersWithoutChecks: { rows: worker },
  saveChecks: { ...payPeriodWithTotals, payPeriodChecks: check },
  deleteCheck: payPeriodWithTotals,
  previewCheck: { dtoCheck: check },
  groupTotals: totals,
  importedGross: { amount: totalGuard },
  payrollTotals,
  submission,
  submitPayroll: submission,
  jobs: { rows: jobOrAssignment },
  laborAssignments: { rows: jobOrAssignment },
  shifts: { rows: shift },
} as const;
