import {
  ClientEntitlementsService,
  type ComponentPermissions,
} from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { loadPayrollSecurity, RestPayrollSecurity } from './security';

const open: ComponentPermissions = {
  visible: true,
  enabled: true,
  enableFull: true,
  masked: false,
  partialMask: false,
};
const masked: ComponentPermissions = {
  visible: true,
  enabled: false,
  enableFull: false,
  masked: true,
  partialMask: false,
};

/** Grants all rights except for the given ones. */
const security = (rights: Record<string, Partial<ComponentPermissions>> = {}) =>
  new RestPayrollSecurity((code) => ({ ...open, ...rights[code] }), {
    hasAccessGroups: false,
  });
const older = { V1_PAYROLL: { enabled: false, enableFull: false } };

test.each([
  ['PYRJRN', { V1_WORKER_BANK_ACCOUNT_NUMBERS: { ...masked, partialMask: true } }, true],
  ['PYRJRN', { V1_WORKER_BANK_ACCOUNT_NUMBERS: masked }, false],
  ['PYRJRN', { V1_PAYRATE_SALARY_AMOUNTS: masked }, false],
  ['AGYVNDJRNL', { V1_AGENCY_ADMINISTRATION: { ...masked, enableFull: true } }, true],
  ['AGYVNDJRNL', { V1_VENDOR_ADMINISTRATION: masked }, false],
  ['CASHREQ', { V1_COMPANY_CALCULATED_AMOUNTS_TOTALS: masked }, false],
  ['JOB', { V1_PAYROLL_OVERRIDES: masked }, false],
  ['JOB', { ...older, V1_PAYROLL_OVERRIDES: masked }, true],
  ['PYRJRN', { ...older, V0_PAYROLL_JOURNAL: { visible: false } }, false],
  ['toString', { V1_PAYROLL_OVERRIDES: masked }, true],
])('Report %s is shown with the permissions %j: %s', (reportCode, rights, isShown) => {
  expect(security(rights).showPreProcReportItem(reportCode)).toBe(isShown);
});

test('Totals are hidden whenever pay is hidden, whatever other rights the user has', () => {
  expect(security().areTotalsMasked).toBe(false);
  expect(security({ V1_PAYRATE_SALARY_AMOUNTS: masked }).areTotalsMasked).toBe(true);
  expect(security({ V1_COMPANY_CALCULATED_AMOUNTS_TOTALS: masked }).areTotalsMasked).toBe(true);
  expect(security({ ...older, V1_COMPANY_CALCULATED_AMOUNTS_TOTALS: masked }).areTotalsMasked).toBe(
    false,
  );
});

test('A total gets the first of the rights that hide pay, and none if pay is visible', () => {
  const appliedPermissions: ComponentPermissions[] = [];
  const total = {
    setTotalAmountSecurity: (permissions: ComponentPermissions) =>
      appliedPermissions.push(permissions),
  };
  const withoutPay = security({
    V1_PAYROLL_OVERRIDES: masked,
    V1_PAYRATE_SALARY_AMOUNTS: { ...masked, partialMask: true },
  });
  withoutPay.secureTotalAmountV1(total);
  security().secureTotalAmountV1(total);
  expect(appliedPermissions).toEqual([withoutPay.payRateSalaryAmountsPermissions]);
});

const amountRights = [
  'V1_PAYRATE_SALARY_AMOUNTS',
  'V1_PAYROLL_OVERRIDES',
  'V1_EARNING_DEDUCTIONS_CALC',
  'V1_COMPANY_CALCULATED_AMOUNTS_TOTALS',
];

test.each([
  undefined,
  { visible: false },
  { visible: true, masked: true },
  { visible: true, partialMask: true },
])('Totals are hidden if any right to see amounts is limited to %j', async (limited) => {
  const codes = ['V1_PAYROLL', 'V1_WORKER_BANK_ACCOUNT_NUMBERS', ...amountRights];
  const allRights = Object.fromEntries(codes.map((code) => [code, open]));
  const securityWith = (rights: object) => {
    inject(ClientEntitlementsService).setComponentPermissions({
      A1: { components: { ...allRights, ...rights } },
    });
    return loadPayrollSecurity('A1');
  };
  expect((await securityWith({})).areTotalsMasked).toBe(false);
  for (const code of amountRights) {
    const security = await securityWith({ [code]: limited });
    expect(security.areTotalsMasked, code).toBe(true);
    expect(security.showPreProcReportItem('PYRJRN'), code).toBe(false);
  }
});
