import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { guardedFieldRights } from '@vandrel/people/codes';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { isPlainObject, sum } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { type Filing, filingRels, filingsRel } from './form5500/records';
import { detailsOf, loadHistory, loadTotals } from './payroll/payrolls';
import type { RetirementAccount } from './shared/account-records';
import { loadPlans } from './shared/client';
import { rels } from './shared/codes';
import type { Compliance } from './shared/contribution-records';
import type { Linked, RetirementWorker } from './shared/records';
import { ask, can } from './shared/remote';
import { workersOf } from './shared/workers';

/** This company pays every week. */
const caid = 'A10088';
const name = 'Finch Street Catering';
const paydays = 52;
const open = { visible: true, enabled: true };
const masked = { visible: true, masked: true };

/** Opens the plan for a user with these rights. The service itself hides nothing here. */
async function openPlan(rights: object = {}) {
  const { user } = signInToSandbox('admin');
  const components = {
    V1_PAYRATE_SALARY_AMOUNTS: open,
    [guardedFieldRights.taxId]: open,
    ...rights,
  };
  inject(ClientEntitlementsService).setComponentPermissions({ [caid]: { components } });
  vi.stubGlobal('location', new URL('https://portal.example/'));
  const selectedCompany = user.clients.find((client) => client.caid === caid);
  const { plansList } = await loadPlans({ company: selectedCompany });
  const companies = plansList.flatMap((plan) => plan.companies);
  return companies.find(({ companyName }) => companyName === name)!;
}

/** Returns all records in a value, and those inside of them. */
function recordsIn(value: unknown): object[] {
  if (typeof value !== 'object' || !value) return [];
  const recordsInside = Object.values(value).flatMap(recordsIn);
  return isPlainObject(value) ? [value, ...recordsInside] : recordsInside;
}
const figuresIn = (value: unknown): number[] => {
  const values = recordsIn(value).flatMap((record) => Object.values(record));
  return values.filter((one) => typeof one === 'number');
};

/** Links to files, and to the list of employees. Each employee is checked separately. */
const ignoredRels: readonly string[] = [
  rels.workers,
  rels.factSheet,
  rels.prospectus,
  rels.statement,
  rels.report,
  rels.document,
  rels.staticDocument,
];
/** Returns all records behind the links of a record, and behind the links in those. */
async function recordsBehind(
  record: Linked,
  day: string,
  visited = new Set<string>(),
): Promise<object[]> {
  const newLinks = (record.links ?? []).filter(
    ({ rel, href }) => !ignoredRels.includes(rel) && !visited.has(href),
  );
  for (const { href } of newLinks) visited.add(href);
  const call = { params: { startDate: day, endDate: day } };
  const answers = await Promise.all(
    newLinks.map(({ rel }) => ask.maybe(record, rel, call).catch(() => undefined)),
  );
  const records = recordsIn(answers);
  const linkedRecords = records.filter((one): one is Linked => 'links' in one);
  const furtherRecords = await Promise.all(
    linkedRecords.map((linked) => recordsBehind(linked, day, visited)),
  );
  return [...records, ...furtherRecords.flat()];
}

/** Returns the visible percentages of pay that go into the plan, and 100 for the pay itself. */
async function percentagesOf(employee: RetirementWorker): Promise<number[]> {
  const { employeeContributions = [], employerContributions = [] } =
    await ask.record<RetirementAccount>(employee, rels.account);
  const ofEmployee = employeeContributions.map(({ amountType, amount = 0 }) =>
    amountType === 'percentage' ? amount : 0,
  );
  const ofEmployer = employerContributions.map(({ amount = 0 }) => amount);
  const percentages = [...ofEmployee, sum(ofEmployee), ...ofEmployer, 100];
  return percentages.filter((percentage) => percentage > 0);
}

/**
 * Returns the employees whose yearly pay can be calculated from an amount in the plan and a visible
 * percentage.
 */
async function employeesWithKnownPay(
  rights: object,
  yearlyPay: ReadonlyMap<number, number>,
): Promise<string[]> {
  const company = await openPlan(rights);
  const [latest] = await loadHistory(company);
  const day = latest!.checkDate!;
  const planRecords = await Promise.all([
    loadTotals(company, 2026),
    detailsOf(company, latest!),
    recordsBehind(company, day),
  ]);
  const isPayKnown = async (employee: RetirementWorker) => {
    const pay = yearlyPay.get(employee.employeeNumber) ?? 0;
    if (pay === 0) return false;
    const percentages = await percentagesOf(employee);
    const figures = figuresIn([planRecords, await recordsBehind(employee, day)]);
    const isPay = (amount: number) =>
      [pay, pay / paydays].some((wage) => Math.abs(amount / wage - 1) < 0.0005);
    return percentages.some((percentage) =>
      figures.some((figure) => isPay((figure / percentage) * 100)),
    );
  };
  const { retirementWorkers: employees } = await workersOf(company);
  const isKnown = await Promise.all(employees.map(isPayKnown));
  const found = employees.filter((_, index) => isKnown[index]);
  return found.map(({ lastName = '' }) => lastName);
}

test('Users who can’t see pay can’t calculate it from other data of the plan', async () => {
  const { retirementWorkers } = await workersOf(await openPlan());
  const yearlyPay = new Map<number, number>();
  for (const employee of retirementWorkers) {
    const { annualSalary = 0 } = await ask.record<RetirementAccount>(employee, rels.account);
    yearlyPay.set(employee.employeeNumber, annualSalary);
  }
  const withPay = await employeesWithKnownPay({}, yearlyPay);
  expect(withPay).toContain('Abara');
  const withoutPay = await employeesWithKnownPay({ V1_PAYRATE_SALARY_AMOUNTS: masked }, yearlyPay);
  expect(withoutPay).toEqual([]);
});

test.each([
  ['all', open, '***-**-'],
  ['a part', { visible: true, partialMask: true }, '***-**-'],
  ['nothing', masked, undefined],
])('A user who can see %s of a tax ID (%o) gets %s', async (_, right, shown) => {
  const company = await openPlan({ [guardedFieldRights.taxId]: right });
  const [{ maskedSsn, salary } = {}] = await loadTotals(company, 2026);
  expect(maskedSsn?.slice(0, 7)).toEqual(shown);
  expect(salary).toEqual(expect.any(Number));
});

test.each([
  [open, true],
  [{ visible: false }, false],
  [{ visible: true, partialMask: true }, false],
])('With the right %j, the plan shows birth dates: %s', async (right, isTold) => {
  const company = await openPlan({ [guardedFieldRights.birthDate]: right });
  const { retirementWorkers } = await workersOf(company);
  expect(retirementWorkers.some(({ dateOfBirth }) => dateOfBirth)).toBe(isTold);
});

test.each([
  ['masked', masked, false],
  ['shown', open, true],
])(
  'Checks whether a return can be opened before it is filed, with pay %s: %o',
  async (_, right, opensBefore) => {
    const company = await openPlan({ V1_PAYRATE_SALARY_AMOUNTS: right });
    const links = [filingRels.form, filingRels.save, filingRels.report];
    const filings = await ask.rows<Filing>(company, filingsRel);
    const accessByFiling = filings.map((filing) => [
      filing.status,
      ...links.map((rel) => can(filing, rel)),
    ]);
    expect(accessByFiling).toEqual([
      ['NOT_STARTED', opensBefore, opensBefore, opensBefore],
      // A filed return is public, and can't be changed.
      ['FILED', true, false, true],
    ]);
  },
);

test.each([
  ['shown', open, { keyEmployeesPercent: expect.any(Number) }],
  // A filed return shows the totals of the plan. With the percentage, key employees' balances could
  // be calculated.
  ['masked', masked, undefined],
])(
  'With pay %s, the top-heavy test shows its result, and the percentage only if pay is visible: %o',
  async (_, right, share) => {
    const company = await openPlan({ V1_PAYRATE_SALARY_AMOUNTS: right });
    const { previousYearComplianceParams: year } = await ask.record<Compliance>(
      company,
      rels.compliance,
    );
    expect(year?.topHeavyStatus).toEqual(expect.any(String));
    expect(can(year, rels.topHeavyReport)).toEqual(share !== undefined);
    expect(year?.topHeavyDetails).toEqual(share && expect.objectContaining(share));
  },
);

test('Files that would reveal pay aren’t offered to users who can’t see it', async () => {
  const company = await openPlan({ V1_PAYRATE_SALARY_AMOUNTS: masked });
  const { retirementWorkers } = await workersOf(company);
  const [employee] = retirementWorkers;
  expect(can(employee, rels.statements)).toBe(false);
  expect(can(employee, rels.account)).toBe(true);
});
