import { CalendarDate } from '@vandrel/framework/calendar-date';
import { sumBy } from 'es-toolkit';
import { beforeEach, expect, test } from 'vitest';
import type {
  CheckChanges,
  PaidPayeesAnswer,
  PayeeRecord,
  PayPeriod,
  PayPeriodChange,
  PayStandardRequest,
  WorkerRecord,
} from '../../src/records/records';
import { firstCheckId } from '../checks';
import { bonusId, mileageId, regularPayId, vacationPayId } from '../companies/catalogue';
import { isOpen, isReleased, type KeptPayPeriod } from '../pay-periods';
import { enteredCheck, enteredLine, visitor } from '../visitor-for-tests';

let { world, company, book, ask, saveChecks }: ReturnType<typeof visitor> = visitor('admin');
let due: KeptPayPeriod;
let nextPayPeriod: KeptPayPeriod;
let released: KeptPayPeriod;

beforeEach(() => {
  ({ world, company, book, ask, saveChecks } = visitor('admin'));
  [due, nextPayPeriod] = book.payPeriods.filter(isOpen) as [KeptPayPeriod, KeptPayPeriod];
  released = book.payPeriods.find(isReleased)!;
});

const idOf = ({ primaryId }: KeptPayPeriod) => primaryId.entityKey;
const payeesIn = async (payPeriod: KeptPayPeriod) => {
  const { data } = await ask<PayeeRecord[]>(`/payees/${idOf(payPeriod)}`);
  return data;
};
const payeeIn = async (payPeriod: KeptPayPeriod, pk: string) => {
  const payees = await payeesIn(payPeriod);
  return payees.find((payee) => payee.pk === pk)!;
};
const keysIn = async (payPeriod: KeptPayPeriod) => {
  const payees = await payeesIn(payPeriod);
  return payees.map(({ pk }) => pk);
};
const payStandard = (payPeriod: KeptPayPeriod, request: PayStandardRequest) =>
  ask<PaidPayeesAnswer>(`/quickpayroll/paystandard/${idOf(payPeriod)}`, request);
/** The gross pay of each check of a payee. */
const grossAmountsOf = (payPeriod: KeptPayPeriod, pk: string) => {
  const checks = book.checksOf(payPeriod, book.payees.get(pk)!);
  return checks.map(({ grossAmount }) => grossAmount);
};

test('A payee added to a payroll appears only in that payroll, and only once', async () => {
  const addablePayees = async () => {
    const { data } = await ask<PayeeRecord[]>(`/payees/${idOf(due)}/others`);
    return data;
  };
  const [payee] = await addablePayees();
  const { pk } = payee!;
  const keysBefore = await keysIn(due);
  const checksBefore = await ask(`/payees/${idOf(due)}/checks`, { pks: [pk] });
  expect(checksBefore.data).toEqual([]);

  const userAddsPayee = () => ask(`/payees/${idOf(due)}/add`, { pks: [pk] });
  expect((await userAddsPayee()).data).toEqual([payee]);
  expect((await userAddsPayee()).data).toEqual([payee]);
  expect(await keysIn(due)).toEqual([...keysBefore, pk]);
  for (const payPeriod of book.payPeriods.filter((one) => one !== due))
    expect(await keysIn(payPeriod)).not.toContain(pk);
  expect(await addablePayees()).not.toContainEqual(expect.objectContaining({ pk }));
});

test('Standard pay replaces manually entered hours', async () => {
  await saveChecks(due, '1', enteredCheck('own', enteredLine(regularPayId, { hours: 12 })));
  const before = await payeeIn(due, '1');
  expect(before.totals!.hours).toBe(12);
  const { data } = await payStandard(due, { workerPKs: [] });
  expect(data.payees).toHaveLength(24);
  expect(data.payPeriod.checkCount).toBe(24);
  const after = await payeeIn(due, '1');
  expect(after.totals!.hours).toBe(80);
});

const bonus = enteredLine(bonusId, { overrideAmount: 300 });

test('A payee with an additional bonus check still has a check for regular pay', async () => {
  await saveChecks(due, '1', enteredCheck('additional', bonus));
  const { data } = await ask<PayeeRecord[]>(`/payees/${idOf(due)}/checks`, { pks: ['1'] });
  const [firstCheck, additionalCheck] = data[0]!.checks!;
  expect(firstCheck!.id.correlationId).toContain(firstCheckId(due, book.payees.get('1')!));
  expect(additionalCheck!.id.correlationId).toBe('additional');
  expect(data[0]!.checks).toHaveLength(2);
});

const manual: CheckChanges['changes'] = {
  checkType: { value: 'MANUAL' },
  checkParameters: { checkEntryMethod: 'ENTERED' },
};
// Marisol Alvarez has hourly pay. Cole Bennett has a salary and a phone allowance. Samir Farouk is
// a contractor.
const missingWages: {
  pk: string;
  what: string;
  lines: CheckChanges['payComponents'];
  kind?: CheckChanges['changes'];
  grossAmounts: number[];
}[] = [
  { pk: '1', what: 'a bonus', lines: [bonus], grossAmounts: [1960, 300] },
  { pk: '2', what: 'a bonus', lines: [bonus], grossAmounts: [2884.62, 340] },
  {
    pk: '6',
    what: 'mileage',
    lines: [enteredLine(mileageId, { overrideAmount: 55 })],
    grossAmounts: [64, 55],
  },
  {
    pk: '1',
    what: 'a bonus on a manual check',
    lines: [bonus],
    kind: manual,
    grossAmounts: [1960, 300],
  },
  {
    pk: '2',
    what: 'a bonus and unpaid hours',
    lines: [bonus, enteredLine(regularPayId, { hours: 76, memoOnly: true })],
    grossAmounts: [2884.62, 340],
  },
];
test.each(missingWages)(
  'Payee $pk has only $what, and still gets their standard pay on another check',
  async ({ pk, lines, kind = {}, grossAmounts }) => {
    const id = kind === manual ? 'own' : firstCheckId(due, book.payees.get(pk)!);
    await saveChecks(due, pk, { ...enteredCheck(id, ...lines), changes: kind });
    const before = await payeeIn(due, pk);
    expect(before.hasOnlyExtraPay).toBe(true);

    await payStandard(due, { workerPKs: [pk], isForUnpaid: true });
    expect(grossAmountsOf(due, pk)).toEqual(grossAmounts);
    const after = await payeeIn(due, pk);
    expect(after.hasOnlyExtraPay).toBe(false);
  },
);

test.each([
  {
    what: 'hours on a manual check',
    lines: [enteredLine(regularPayId, { hours: 10 })],
    kind: manual,
    grossAmount: 245,
  },
  {
    what: 'a bonus and time off',
    lines: [bonus, enteredLine(vacationPayId, { hours: 10 })],
    kind: {},
    grossAmount: 545,
  },
  {
    what: 'a bonus and zero hours',
    lines: [bonus, enteredLine(regularPayId, { hours: 0 })],
    kind: {},
    grossAmount: 300,
  },
])('A payee with $what doesn’t lack their standard pay', async ({ lines, kind, grossAmount }) => {
  const id = kind === manual ? 'own' : firstCheckId(due, book.payees.get('1')!);
  await saveChecks(due, '1', { ...enteredCheck(id, ...lines), changes: kind });
  const payee = await payeeIn(due, '1');
  expect(payee.hasOnlyExtraPay).toBe(false);
  expect(grossAmountsOf(due, '1')).toEqual([grossAmount]);
});

test('A raise on January 1 splits only the pay period that it falls into', async () => {
  for (const payPeriod of [due, nextPayPeriod]) {
    const payees = await payeesIn(payPeriod);
    const isSplit = payees.some(({ worker }) => worker?.defaultSplitPayRate);
    expect(isSplit).toBe(payPeriod.startDate.year !== payPeriod.endDate.year);
  }
});

const hours = (figure: number) => enteredLine(regularPayId, { hours: figure });
test.each([
  {
    what: 'hours on two checks are replaced',
    checks: [enteredCheck('first', hours(40)), enteredCheck('second', hours(40))],
    grossAmounts: [1960],
    deducted: 134.05,
  },
  {
    what: 'a bonus on the second check stays',
    checks: [enteredCheck('first', hours(40)), enteredCheck('second', hours(40), bonus)],
    grossAmounts: [1960, 300],
    deducted: 146.05,
  },
  {
    what: 'a bonus on the first check stays',
    checks: [enteredCheck('first', bonus), enteredCheck('second', hours(40))],
    grossAmounts: [300, 1960],
    deducted: 146.05,
  },
  {
    what: 'hours on a manual check stay',
    checks: [{ ...enteredCheck('manual', hours(10)), changes: manual }],
    grossAmounts: [245],
    deducted: 0,
  },
])(
  'Standard pay for all payees pays nobody twice: $what',
  async ({ checks, grossAmounts, deducted }) => {
    await saveChecks(due, '1', ...checks);
    for (const _request of ['first', 'repeated']) {
      await payStandard(due, { workerPKs: ['1'] });
      expect(grossAmountsOf(due, '1')).toEqual(grossAmounts);
      const paidChecks = book.checksOf(due, book.payees.get('1')!);
      const totalDeducted = sumBy(paidChecks, (check) => Number(check.deductionAmount));
      expect(totalDeducted).toBeCloseTo(deducted, 5);
    }
  },
);

test('Automatic checks add the salary for payees who have only a bonus or an allowance', async () => {
  await saveChecks(due, '5', enteredCheck('own', bonus));
  const createAutomaticChecks = () => ask(`/quickpayroll/autopay/${idOf(due)}`, {});

  book.preferences.isAutoCheckForPaySalary = false;
  await createAutomaticChecks();
  expect(grossAmountsOf(due, '2')).toEqual([40]);
  expect(grossAmountsOf(due, '5')).toEqual([300]);

  book.preferences.isAutoCheckForPaySalary = true;
  await createAutomaticChecks();
  expect(grossAmountsOf(due, '2')).toEqual([2924.62]);
  expect(grossAmountsOf(due, '5')).toEqual([3269.23, 300]);
});

test('Automatic checks with standard hours are created for active employees, not for those on leave', async () => {
  book.preferences.isAutoCheckForPayHourly = true;
  await ask(`/quickpayroll/autopay/${idOf(due)}`, {});
  const expected = { 1: ['Active', 1], 7: ['Inactive', 0], 10: ['Inactive', 0] };
  for (const [pk, [status, checkCount]] of Object.entries(expected)) {
    const payee = book.payees.get(pk)!;
    expect(payee.worker?.employmentStatusType?.name).toBe(status);
    expect(book.checksOf(due, payee)).toHaveLength(Number(checkCount));
  }
});

// The worker's own job is J6, and part of the pay goes to J7. The pay period ends on Sunday,
// December 27.
test.each([
  { endedJob: 'J6', lastDay: '2026-12-25', chargedJob: 'J6', isSpread: true },
  { endedJob: 'J6', lastDay: '2026-12-23', chargedJob: undefined, isSpread: false },
  { endedJob: 'J7', lastDay: '2026-12-23', chargedJob: 'J6', isSpread: false },
])(
  'A job gets no standard pay for workdays after its last day: $endedJob ends on $lastDay',
  ({ endedJob, lastDay, chargedJob, isSpread }) => {
    const builders = visitor('group', 'A10140');
    const { jobs } = builders.world.book('company', builders.company);
    jobs.end(jobs.find({ entityKey: endedJob })!, CalendarDate.of(lastDay));
    const payPeriod = builders.book.payPeriods.find(isOpen)!;
    const payee = builders.book
      .payeesOf(payPeriod)
      .find(({ worker }) => worker?.homeJob?.id === 'J6' && worker.hasAutoDist)!;
    const [regular] = builders.book.payStandard(payPeriod, payee).payComponents;
    expect(regular!.job?.id).toEqual(chargedJob);
    expect(regular!.useAutoDistribution).toEqual(isSpread);
  },
);

test('An employee who starts working in another state is taxed there, and earlier pay stays unchanged', async () => {
  const { placeEditor } = world.book('company', company);
  const address = {
    addressLine1: '1600 Wynkoop Street',
    city: 'Denver',
    countrySubdivision: 'US-CO',
    postalCode: '80202',
    countryCodeISO: 'US',
  };
  const saved = placeEditor.save({ locationName: 'Denver', address });
  if (!('companyLocation' in saved)) throw new Error('The place isn’t saved.');
  placeEditor.move(saved.companyLocation!.primaryId.entityKey, [company.people[0]!.weid]);

  await payStandard(due, { workerPKs: ['1', '2'] });
  const taxesIn = (payPeriod: KeptPayPeriod, pk: string) =>
    book
      .checksOf(payPeriod, book.payees.get(pk)!)[0]!
      .checkWithholdings!.stateWithholdings.map(({ name }) => name);
  expect(taxesIn(due, '1')).toEqual(['Colorado Income Tax', 'Colorado Paid Leave']);
  for (const stays of [taxesIn(due, '2'), taxesIn(released, '1')])
    expect(stays).toEqual(['Ohio Income Tax']);
});

test('New employees appear in a payroll that was already opened, and have checks in past ones', async () => {
  await payeesIn(due);
  world.setHeadcount(company, 60);
  const checkCountsIn = async (payPeriod: KeptPayPeriod) => {
    const payees = await payeesIn(payPeriod);
    return payees.filter(({ worker }) => worker).map(({ totals }) => totals!.checkCount);
  };
  expect(await checkCountsIn(due)).toEqual(Array(60).fill(0));
  expect(await checkCountsIn(released)).toEqual(Array(60).fill(1));
});

test('A payroll reflects staff changes, and former employees stay in the payrolls that paid them', async () => {
  const [first, ...people] = company.people;
  const [, starter] = company.inactivePeople;
  const keysBefore = await keysIn(due);
  expect(keysBefore).toContain('1');
  expect(keysBefore).not.toContain(starter!.workerId);

  first!.status = 'left';
  starter!.status = 'active';
  starter!.lastName = 'Nowak';
  company.people = [...people, starter!];
  company.inactivePeople = [first!];
  const newPayee = await payeeIn(due, starter!.workerId);
  expect(newPayee.worker?.demographics?.partyName?.lastName).toBe('Nowak');
  expect(await keysIn(due)).not.toContain('1');
  expect(await keysIn(released)).toContain('1');
});

test('An employee who left during the pay period is listed as without a check and can still be paid', async () => {
  const [marisol, ...people] = company.people;
  /** Returns her status in the list of workers without a check. */
  const listedStatus = async (payPeriod: KeptPayPeriod) => {
    const { data } = await ask<WorkerRecord[]>(
      `/workerswithoutchecks?payperiodid=${idOf(payPeriod)}`,
    );
    const worker = data.find(({ workerID }) => workerID?.entityKey === '1');
    return worker?.employmentStatusType?.name;
  };
  expect(await listedStatus(due)).toBe('Active');

  marisol!.status = 'left';
  world.book('people', company).factsOf(marisol!).lastDay = due.startDate.day;
  company.people = people;
  company.inactivePeople = [...company.inactivePeople, marisol!];
  expect(await listedStatus(due)).toBe('Terminated');
  expect(await listedStatus(nextPayPeriod)).toBeUndefined();
  expect(await keysIn(due)).not.toContain('1');

  await ask(`/payees/${idOf(due)}/add`, { pks: ['1'] });
  expect(await listedStatus(due)).toBe('Terminated');
  await payStandard(due, { workerPKs: ['1'] });
  expect(await listedStatus(due)).toBeUndefined();
  expect(book.checksOf(due, book.payees.get('1')!)).toHaveLength(1);
});

const change = (changes: Partial<PayPeriodChange>) => {
  const { description, startDate, endDate, checkDate } = due;
  const present = {
    description,
    startDate: startDate.day,
    endDate: endDate.day,
    checkDate: checkDate.day,
  };
  return ask<PayPeriod>(`/payperiods/${idOf(due)}/change`, { ...present, ...changes });
};

test('The submission deadline moves with the check date', async () => {
  const { data } = await change({ checkDate: nextPayPeriod.checkDate.day });
  expect(data.submitDate).toEqual(JSON.parse(JSON.stringify(nextPayPeriod.submitDate)));
  expect(data.isScheduledCheckDateModified).toBe(true);
});

test('A payroll moved to another year is taxed based on the pay of that year', async () => {
  const payee = book.payees.get('1')!;
  const payBonus = (payPeriod: KeptPayPeriod, overrideAmount: number) =>
    saveChecks(payPeriod, '1', enteredCheck('bonus', enteredLine(bonusId, { overrideAmount })));
  const socialSecurity = () => {
    const [check] = book.checksOf(due, payee);
    const taxes = check!.checkWithholdings!.federalWithholdings;
    return Number(taxes.find((tax) => tax.isSocialSecurity)!.taxAmount);
  };
  await payBonus(nextPayPeriod, 200_000);
  await payBonus(due, 1000);
  expect(socialSecurity()).toBeGreaterThan(0);
  await change({ checkDate: '2027-01-29' });
  expect(socialSecurity()).toBe(0);
});

test.each<[string, Partial<PayPeriodChange>]>([
  ['DATES117', { startDate: '2100-01-01' }],
  ['DATES118', { checkDate: '2020-01-02' }],
  // The date is a Saturday.
  ['DATES119', { checkDate: '2101-01-01' }],
])('Error %s: a pay period can’t be changed to %o', async (messageId, changes) => {
  const before = { ...due };
  const { messages } = await change(changes);
  expect(messages).toMatchObject([{ messageId }]);
  expect(due).toEqual(before);
});
