import type { CheckRecord, CheckWithholdingsRecord, PayeeRecord, PayrollStanding, TotalsRecord } from '@vandrel/app-payroll/remote';
import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import { mapValues } from 'es-toolkit';
import type { Service } from '../../sandbox';
import { type User, worksFor } from '../../world';

const open: ComponentPermissions = { visible: true, enabled: true, enableFull: true, masked: false, partialMask: false };
const masked: ComponentPermissions = { visible: true, enabled: false, enableFull: false, masked: true, partialMask: false };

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

const mayRunPayroll = (user: User) => ['admin', 'advisor', 'staff'].includes(user.kind);
export const mayRunPayrollOf = (user: User, caid: string) => mayRunPayroll(user) && worksFor(user, caid);
/** An advisor enters hours for the second company without seeing what its people earn. */
export const seesPay = (user: User, caid: string) => user.kind !== 'advisor' || caid === 'A10071';

function componentsOf(user: User, caid: string): Record<string, ComponentPermissions> {
  if (!mayRunPayroll(user)) return {};
  const all = Object.fromEntries(codes.map((code) => [code, open]));
  return seesPay(user, caid) ? all : { ...all, V1_PAYRATE_SALARY_AMOUNTS: masked, V1_COMPANY_BANK_ACCOUNT_NUMBERS: masked };
}

/** Adds those of payroll to the entitlements that the shell's service hands out. It has to be joined before that. */
export function payrollRights(app: Service) {
  app.use('/landing_remote/do/json/applicationRemote/getEntitlements', async (context, next) => {
    await next();
    if (!context.res.ok) return;
    const { world, session } = context.var;
    const { user } = session;
    const reply = await context.res.json();
    const ofClients =
      user.kind === 'staff'
        ? Object.fromEntries(world.companies.map(({ caid }) => [caid, { components: {}, hasAccessGroups: false }]))
        : {};
    const withPayroll = (company: { components: object }, caid: string) => ({
      ...company,
      components: { ...company.components, ...componentsOf(user, caid) },
    });
    context.res = context.json({ ...reply, data: mapValues({ ...ofClients, ...reply.data }, withPayroll) });
  });
}

const payFigures = [
  'rate',
  'overrideRate',
  'amount',
  'overrideAmount',
  'additionalRate',
  'additionalAmount',
  'additionalAmountOverride',
] as const;

export const withoutPay = {
  totals: (totals: TotalsRecord): TotalsRecord => ({ ...totals, amount: null }),
  standing: <S extends PayrollStanding>(standing: S): S => ({ ...standing, totals: mapValues(standing.totals, withoutPay.totals) }),
  check: (check: CheckRecord): CheckRecord => ({
    ...check,
    grossAmount: null,
    taxAmount: null,
    deductionAmount: null,
    netPayAmount: null,
    payComponents: check.payComponents.map((one) => ({
      ...one,
      ...Object.fromEntries(payFigures.map((name) => [name, null])),
      masked: [...payFigures],
    })),
    checkWithholdings: undefined,
  }),
  taxes: (taxes: CheckWithholdingsRecord): CheckWithholdingsRecord =>
    mapValues(taxes, (some) => some.map((tax) => ({ ...tax, taxAmount: null }))),
  payee: (payee: PayeeRecord): PayeeRecord => ({
    ...payee,
    worker: payee.worker && { ...payee.worker, rate: null },
    totals: withoutPay.totals(payee.totals),
    checks: payee.checks?.map(withoutPay.check),
  }),
};
