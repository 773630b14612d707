import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { guardedFieldRights } from '@vandrel/people/codes';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { isPlainObject, sum } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { type Filing, filingRels, filingsRel } from './form5500/records';
import { detailsOf, historyOf, totalsOf } from './payroll/payrolls';
import type { RetirementAccount } from './shared/account-records';
import { plansAt } from './shared/client';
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
async function openPlan(hidden: object = {}) {
  const { user } = signInToSandbox('admin');
  const components = {
    V1_PAYRATE_SALARY_AMOUNTS: open,
    [guardedFieldRights.taxId]: open,
    ...hidden,
  };
  inject(ClientEntitlementsService).setComponentPermissions({ [caid]: { components } });
  vi.stubGlobal('location', new URL('https://portal.example/'));
  const { plansList } = await plansAt({
    company: user.clients.find((client) => client.caid === caid),
  });
  return plansList
    .flatMap(({ companies }) => companies)
    .find(({ companyName }) => companyName === name)!;
}

const recordsIn = (value: unknown): object[] => {
  const within = typeof value === 'object' && value ? Object.values(value).flatMap(recordsIn) : [];
  return isPlainObject(value) ? [value, ...within] : within;
};
const figuresIn = (value: unknown): number[] =>
  recordsIn([value]).flatMap((one) =>
    Object.values(one).filter((figure) => typeof figure === 'number'),
  );

const files: readonly string[] = [
  rels.factSheet,
  rels.prospectus,
  rels.statement,
  rels.report,
  rels.document,
  rels.staticDocument,
];
/** Returns all records behind the links of a record, and behind the links in those. */
async function toldBehind(of: Linked, day: string, known = new Set<string>()): Promise<object[]> {
  const next = (of.links ?? []).filter(
    ({ rel, href }) =>
      ![rels.workers, ...files].includes(rel) && !known.has(href) && known.add(href),
  );
  const call = { params: { startDate: day, endDate: day } };
  const answers = await Promise.all(
    next.map(({ rel }) => ask.maybe(of, rel, call).catch(() => undefined)),
  );
  const records = recordsIn(answers);
  const linked = records.filter((one): one is Linked => 'links' in one);
  return [
    ...records,
    ...(await Promise.all(linked.map((one) => toldBehind(one, day, known)))).flat(),
  ];
}

/**
 * Returns the employees whose yearly pay can be calculated from an amount in the plan and a visible
 * percentage.
 */
async function workedOut(rights: object, earned: ReadonlyMap<number, number>): Promise<string[]> {
  const company = await openPlan(rights);
  const [latest] = await historyOf(company);
  const day = latest!.checkDate!;
  const ofPlan = await Promise.all([
    totalsOf(company, 2026),
    detailsOf(company, latest!),
    toldBehind(company, day),
  ]);
  const leadsToPay = async (one: RetirementWorker) => {
    const { employeeContributions = [], employerContributions = [] } =
      await ask.record<RetirementAccount>(one, rels.account);
    const own = employeeContributions.map(({ amountType, amount = 0 }) =>
      amountType === 'percentage' ? amount : 0,
    );
    const parts = [
      ...own,
      sum(own),
      ...employerContributions.map(({ amount = 0 }) => amount),
      100,
    ].filter((part) => part > 0);
    const pay = earned.get(one.employeeNumber) ?? 0;
    const isPay = (figure: number) =>
      [pay, pay / paydays].some((wage) => Math.abs(figure / wage - 1) < 0.0005);
    const figures = figuresIn([ofPlan, await toldBehind(one, day)]);
    return pay > 0 && parts.some((part) => figures.some((figure) => isPay((figure / part) * 100)));
  };
  const people = (await workersOf(company)).retirementWorkers;
  const found = await Promise.all(people.map(leadsToPay));
  return people.filter((_, index) => found[index]).map(({ lastName = '' }) => lastName);
}

test('Users who can’t see pay can’t calculate it from other data of the plan', async () => {
  const people = (await workersOf(await openPlan())).retirementWorkers;
  const accounts = await Promise.all(
    people.map((one) => ask.record<RetirementAccount>(one, rels.account)),
  );
  const earned = new Map(
    people.map(({ employeeNumber }, index) => [employeeNumber, accounts[index]!.annualSalary ?? 0]),
  );
  expect(await workedOut({}, earned)).toEqual(expect.arrayContaining(['Abara']));
  expect(await workedOut({ V1_PAYRATE_SALARY_AMOUNTS: masked }, earned)).toEqual([]);
});

test.each([
  ['all', open, '***-**-'],
  ['a part', { visible: true, partialMask: true }, '***-**-'],
  ['nothing', masked, undefined],
])('A user who can see %s of a tax ID (%o) gets %s', async (_, right, shown) => {
  const company = await openPlan({ [guardedFieldRights.taxId]: right });
  const [{ maskedSsn, salary } = {}] = await totalsOf(company, 2026);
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
    expect(
      filings.map((filing) => [filing.status, ...links.map((rel) => can(filing, rel))]),
    ).toEqual([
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
  const [person] = (await workersOf(company)).retirementWorkers;
  expect(can(person, rels.statements)).toBe(false);
  expect(can(person, rels.account)).toBe(true);
});
