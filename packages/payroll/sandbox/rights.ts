import type { Rights } from '@vandrel/sandbox/area';
import type { Company, User } from '@vandrel/sandbox/world';
import { mapValues, omit } from 'es-toolkit';
import type {
  CheckRecord,
  CheckWithholdingsRecord,
  PayeeRecord,
  PayPeriodWithTotalsAnswer,
  TotalsRecord,
  WorkerRecord,
} from '../src/records/records';
import { hidingPay, type Refusal } from './messages';
import { hiddenFigure } from './other-forms';
import { asNamedEntry, taxesToSend } from './tax-records';

const fullAccess = { visible: true, enabled: true, enableFull: true };
const maskedAccess = { visible: true, masked: true };
const noAccess = { visible: false };

const codes = [
  'V1_PAYROLL',
  'V1_EARNING_DEDUCTIONS_CALC',
  'V1_PAYRATE_SALARY_AMOUNTS',
  'V1_PAYROLL_OVERRIDES',
  'V1_COMPANY_CALCULATED_AMOUNTS_TOTALS',
  'V1_WORKER_BANK_ACCOUNT_NUMBERS',
  'V1_COMPANY_BANK_ACCOUNT_NUMBERS',
  'V1_DIRECT_DEPOSIT',
  'V1_AGENCY_ADMINISTRATION',
  'V1_VENDOR_ADMINISTRATION',
  'V1_SSN_FEDERAL_ID',
  'PAYROLL_PRINT_CHECKS_ONSITE',
  'PAYROLL_PREPROCESSING_REPORTS',
  'PAYROLL_CUSTOM_PREPROCESSING_REPORTS',
  'PAYROLL_WORKER_NOTES',
  'PAYROLL_ADMINISTRATION',
  'PAYROLL_SUBMISSION',
];

const kindsThatRunPayroll: readonly User['kind'][] = ['admin', 'bookkeeper', 'advisor', 'staff'];
/**
 * True if the user may run payroll for the company. The company must have payroll as a product, and
 * employees.
 */
export const mayRunPayroll = ({ kind }: User, { products, headcount }: Company) =>
  kindsThatRunPayroll.includes(kind) && products.includes('PAYROLL') && headcount > 0;
/**
 * True if the user may see pay. An advisor enters hours for the second company without seeing its
 * pay.
 */
export const canSeePay = ({ user, company }: { user: User; company: Company }) =>
  user.kind !== 'advisor' || company.caid === 'A10071';
/** True if the user may see the last digits of tax numbers. */
const seesTaxIds = ({ kind }: User) => kind !== 'bookkeeper';
export const mayPayInvoice = ({ kind }: User) => kind === 'admin' || kind === 'bookkeeper';
/** True if the user may submit payrolls. One administrator of the bakery only prepares them. */
export const maySubmit = ({ username }: User) => username !== 'cbennett';

export function rights(user: User, company: Company): Rights {
  if (!mayRunPayroll(user, company)) return {};
  return {
    ...Object.fromEntries(codes.map((code) => [code, fullAccess])),
    // Users who may not see pay also can't change deductions, because the error messages would
    // reveal how much pay there is.
    ...(!canSeePay({ user, company }) && {
      V1_PAYRATE_SALARY_AMOUNTS: maskedAccess,
      V1_PAYROLL_OVERRIDES: maskedAccess,
      V1_COMPANY_BANK_ACCOUNT_NUMBERS: maskedAccess,
    }),
    ...(!maySubmit(user) && { PAYROLL_SUBMISSION: noAccess }),
    ...(!seesTaxIds(user) && { V1_SSN_FEDERAL_ID: maskedAccess }),
  };
}

const payFigures = [
  'rate',
  'overrideRate',
  'amount',
  'overrideAmount',
  'additionalRate',
  'additionalAmount',
  'additionalAmountOverride',
  'shiftDifferential',
] as const;

export const payRedactors = {
  totals: (totals: TotalsRecord): TotalsRecord => ({ ...totals, amount: hiddenFigure }),
  payPeriodWithTotals: <S extends PayPeriodWithTotalsAnswer>(standing: S): S => ({
    ...standing,
    totals: mapValues(standing.totals, payRedactors.totals),
  }),
  check: (check: CheckRecord): CheckRecord => ({
    ...check,
    checkType: asNamedEntry(check.checkType.value),
    grossAmount: hiddenFigure,
    taxAmount: hiddenFigure,
    deductionAmount: hiddenFigure,
    netPayAmount: hiddenFigure,
    payComponents: check.payComponents.map((line) => ({
      ...line,
      ...Object.fromEntries(payFigures.map((name) => [name, hiddenFigure])),
      masked: [...payFigures],
    })),
    checkWithholdings: check.checkWithholdings && payRedactors.taxes(check.checkWithholdings),
  }),
  taxes: (taxes: CheckWithholdingsRecord): CheckWithholdingsRecord =>
    taxesToSend(
      mapValues(taxes, (list) => list.map((tax) => ({ ...tax, taxAmount: hiddenFigure }))),
    ),
  worker: (worker: WorkerRecord): WorkerRecord => ({
    ...worker,
    rate: hiddenFigure,
    allPayRates: hiddenFigure,
    organizationRates: hiddenFigure,
    defaultSplitPayRate: undefined,
  }),
  payee: (payee: PayeeRecord): PayeeRecord => ({
    ...payee,
    worker: payee.worker && payRedactors.worker(payee.worker),
    totals: payee.totals && payRedactors.totals(payee.totals),
    checks: payee.checks?.map(payRedactors.check),
  }),
  refusal: (refusal: Refusal): Refusal => hidingPay(refusal),
};

const unchanged = <T>(value: T) => value;
const openRedactors: typeof payRedactors = {
  totals: unchanged,
  payPeriodWithTotals: unchanged,
  check: (check) => ({
    ...check,
    checkType: asNamedEntry(check.checkType.value),
    checkWithholdings: check.checkWithholdings && taxesToSend(check.checkWithholdings),
  }),
  taxes: taxesToSend,
  worker: unchanged,
  payee: (payee) => ({ ...payee, checks: payee.checks?.map(openRedactors.check) }),
  refusal: unchanged,
};
/** Hides the data that the user may not see. For example: `redactorsFor(asked).check(check)`. */
export function redactorsFor(asked: { user: User; company: Company }): typeof payRedactors {
  const redactors = canSeePay(asked) ? openRedactors : payRedactors;
  if (seesTaxIds(asked.user)) return redactors;
  const worker = (record: WorkerRecord): WorkerRecord =>
    omit(redactors.worker(record), ['ssn', 'fein']);
  return {
    ...redactors,
    worker,
    payee: (payee) => redactors.payee({ ...payee, worker: payee.worker && worker(payee.worker) }),
  };
}
