import type { Rights } from '@vandrel/sandbox/area';
import type { Company, User } from '@vandrel/sandbox/world';
import { mapValues, omit } from 'es-toolkit';
import type {
  CheckRecord,
  CheckWithholdingsRecord,
  PayeeRecord,
  PayrollStanding,
  TotalsRecord,
  WorkerRecord,
} from '../src/records/records';
import { hidingPay, type Refusal } from './messages';
import { hidden } from './other-forms';
import { named, shownTaxes } from './tax-records';

const open = { visible: true, enabled: true, enableFull: true };
const masked = { visible: true, masked: true };
const closed = { visible: false };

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

const runs: readonly User['kind'][] = ['admin', 'bookkeeper', 'advisor', 'staff'];
/** Of companies that are paid by the firm, and have somebody to pay. */
export const mayRunPayroll = ({ kind }: User, { products, headcount }: Company) =>
  runs.includes(kind) && products.includes('PAYROLL') && headcount > 0;
/** An advisor enters hours for the second company without seeing what its people earn. */
export const seesPay = ({ user, company }: { user: User; company: Company }) => user.kind !== 'advisor' || company.caid === 'A10071';
/** Not even the last digits of the numbers by which tax offices know people. */
const seesTaxIds = ({ kind }: User) => kind !== 'bookkeeper';
/** From the company's own account. */
export const mayPay = ({ kind }: User) => kind === 'admin' || kind === 'bookkeeper';
/** One of the bakery's administrators prepares payrolls, and leaves it to the other to hand them in. */
export const maySubmit = ({ username }: User) => username !== 'cbennett';

export function rights(user: User, company: Company): Rights {
  if (!mayRunPayroll(user, company)) return {};
  return {
    ...Object.fromEntries(codes.map((code) => [code, open])),
    // Whoever could change what is taken from pay would learn from refusals how much there is.
    ...(!seesPay({ user, company }) && {
      V1_PAYRATE_SALARY_AMOUNTS: masked,
      V1_PAYROLL_OVERRIDES: masked,
      V1_COMPANY_BANK_ACCOUNT_NUMBERS: masked,
    }),
    ...(!maySubmit(user) && { PAYROLL_SUBMISSION: closed }),
    ...(!seesTaxIds(user) && { V1_SSN_FEDERAL_ID: masked }),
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

export const withoutPay = {
  totals: (totals: TotalsRecord): TotalsRecord => ({ ...totals, amount: hidden }),
  standing: <S extends PayrollStanding>(standing: S): S => ({ ...standing, totals: mapValues(standing.totals, withoutPay.totals) }),
  check: (check: CheckRecord): CheckRecord => ({
    ...check,
    checkType: named(check.checkType.value),
    grossAmount: hidden,
    taxAmount: hidden,
    deductionAmount: hidden,
    netPayAmount: hidden,
    payComponents: check.payComponents.map((one) => ({
      ...one,
      ...Object.fromEntries(payFigures.map((name) => [name, hidden])),
      masked: [...payFigures],
    })),
    checkWithholdings: check.checkWithholdings && withoutPay.taxes(check.checkWithholdings),
  }),
  taxes: (taxes: CheckWithholdingsRecord): CheckWithholdingsRecord =>
    shownTaxes(mapValues(taxes, (some) => some.map((tax) => ({ ...tax, taxAmount: hidden })))),
  worker: (worker: WorkerRecord): WorkerRecord => ({
    ...worker,
    rate: hidden,
    allPayRates: hidden,
    organizationRates: hidden,
    defaultSplitPayRate: undefined,
  }),
  payee: (payee: PayeeRecord): PayeeRecord => ({
    ...payee,
    worker: payee.worker && withoutPay.worker(payee.worker),
    totals: payee.totals && withoutPay.totals(payee.totals),
    checks: payee.checks?.map(withoutPay.check),
  }),
  refusal: (refusal: Refusal): Refusal => hidingPay(refusal),
};

const whole = <T>(value: T) => value;
const withPay: typeof withoutPay = {
  totals: whole,
  standing: whole,
  check: (check) => ({
    ...check,
    checkType: named(check.checkType.value),
    checkWithholdings: check.checkWithholdings && shownTaxes(check.checkWithholdings),
  }),
  taxes: shownTaxes,
  worker: whole,
  payee: (payee) => ({ ...payee, checks: payee.checks?.map(withPay.check) }),
  refusal: whole,
};
/** As the user may see it: `seenBy(asked).check(check)`. */
export function seenBy(asked: { user: User; company: Company }): typeof withoutPay {
  const seen = seesPay(asked) ? withPay : withoutPay;
  if (seesTaxIds(asked.user)) return seen;
  const worker = (one: WorkerRecord): WorkerRecord => omit(seen.worker(one), ['ssn', 'fein']);
  return { ...seen, worker, payee: (payee) => seen.payee({ ...payee, worker: payee.worker && worker(payee.worker) }) };
}
