import { CalendarDate } from '@vandrel/framework/calendar-date';
import { beforeEach, expect, test } from 'vitest';
import type {
  PaidPayeesAnswer,
  PayeeRecord,
  PayPeriod,
  PayPeriodChange,
  WorkerRecord,
} from '../../src/records/records';
import { firstCheckId } from '../checks';
import { isOpen, type KeptPayPeriod } from '../pay-periods';
import { visitor } from '../visitor-for-tests';

let { world, company, book, ask }: ReturnType<typeof visitor> = visitor('admin');
let due: KeptPayPeriod;
let next: KeptPayPeriod;
let released: KeptPayPeriod;

beforeEach(() => {
  ({ world, company, book, ask } = visitor('admin'));
  [due, next] = book.payPeriods.filter((one) => one.payPeriodStatusType.id === 'INITIAL') as [
    KeptPayPeriod,
    KeptPayPeriod,
  ];
  released = book.payPeriods.find((one) => one.payPeriodStatusType.id === 'RELEASED')!;
});

const idOf = ({ primaryId }: KeptPayPeriod) => primaryId.entityKey;
const payees = async (payPeriod: KeptPayPeriod) =>
  (await ask<PayeeRecord[]>(`/payees/${idOf(payPeriod)}`)).data;
const keys = async (payPeriod: KeptPayPeriod) => (await payees(payPeriod)).map(({ pk }) => pk);

test('A payee added to a payroll appears only in that payroll, and only once', async () => {
  const toAdd = async () => (await ask<PayeeRecord[]>(`/payees/${idOf(due)}/others`)).data;
  const [other] = await toAdd();
  const before = await keys(due);
  const pks = [other!.pk];
  // They can't be paid before they are added.
  expect((await ask(`/payees/${idOf(due)}/checks`, { pks })).data).toEqual([]);
  for (const _ of [1, 2])
    expect((await ask(`/payees/${idOf(due)}/add`, { pks })).data).toEqual([other]);
  expect(await keys(due)).toEqual([...before, ...pks]);
  for (const payPeriod of book.payPeriods.filter((one) => one !== due))
    expect(await keys(payPeriod)).not.toContain(pks[0]);
  expect((await toAdd()).map(({ pk }) => pk)).not.toContain(pks[0]);
});

test('Standard pay replaces manually entered hours', async () => {
  const entered = { clientPayCompId: '1001', hours: 12 };
  const check = {
    id: { correlationId: 'own' },
    changes: {},
    payComponents: [{ id: null, correlationId: 'line', changes: entered }],
  };
  await ask(`/checks/${idOf(due)}/save`, { payees: [{ pk: '1', checks: [check] }] });
  const hours = async () => (await payees(due)).find(({ pk }) => pk === '1')!.totals!.hours;
  expect(await hours()).toBe(12);
  const { data } = await ask<PaidPayeesAnswer>(`/quickpayroll/paystandard/${idOf(due)}`, {
    workerPKs: [],
  });
  expect(data.payees).toHaveLength(24);
  expect(data.payPeriod.checkCount).toBe(24);
  expect(await hours()).toBe(80);
});

const bonus = { clientPayCompId: '1006', overrideAmount: 300 };

test('A payee with an additional bonus check still has a check for regular pay', async () => {
  const check = {
    id: { correlationId: 'further' },
    changes: {},
    payComponents: [{ id: null, correlationId: 'line', changes: bonus }],
  };
  await ask(`/checks/${idOf(due)}/save`, { payees: [{ pk: '1', checks: [check] }] });
  const [payee] = (await ask<PayeeRecord[]>(`/payees/${idOf(due)}/checks`, { pks: ['1'] })).data;
  expect(payee!.checks!.map(({ id }) => id.correlationId)).toEqual([
    expect.stringContaining(firstCheckId(due, book.payees.get('1')!)),
    'further',
  ]);
});
const byHand = { checkType: { value: 'MANUAL' }, checkParameters: { checkEntryMethod: 'ENTERED' } };
// Marisol Alvarez has hourly pay. Cole Bennett has a salary and a phone allowance. Samir Farouk is
// a contractor.
test.each<[pk: string, what: string, lines: object[], kind: object, gross: number[]]>([
  ['1', 'a bonus', [bonus], {}, [1960, 300]],
  ['2', 'a bonus', [bonus], {}, [2884.62, 340]],
  ['6', 'mileage', [{ clientPayCompId: '1010', overrideAmount: 55 }], {}, [64, 55]],
  ['1', 'a bonus by hand', [bonus], byHand, [1960, 300]],
  [
    '2',
    'hours that are only noted',
    [bonus, { clientPayCompId: '1001', hours: 76, memoOnly: true }],
    {},
    [2884.62, 340],
  ],
  ['1', 'hours by hand', [{ clientPayCompId: '1001', hours: 10 }], byHand, [245]],
  ['1', 'time off', [bonus, { clientPayCompId: '1004', hours: 10 }], {}, [545]],
  ['1', 'no hours this time', [bonus, { clientPayCompId: '1001', hours: 0 }], {}, [300]],
])(
  'whoever (%s) has had %s lacks their standard pay, and gets it beside that, unless that was their pay',
  async (pk, _what, lines, kind, gross) => {
    const payComponents = lines.map((changes, index) => ({
      id: null,
      correlationId: `line-${index}`,
      changes,
    }));
    const correlationId = kind === byHand ? 'own' : firstCheckId(due, book.payees.get(pk)!);
    const checks = [{ id: { correlationId }, changes: kind, payComponents }];
    await ask(`/checks/${idOf(due)}/save`, { payees: [{ pk, checks }] });
    const isNamed = async () =>
      (await payees(due)).find((payee) => payee.pk === pk)!.hasOnlyExtraPay;
    expect(await isNamed()).toBe(gross.length > 1);
    if (await isNamed())
      await ask(`/quickpayroll/paystandard/${idOf(due)}`, { workerPKs: [pk], isForUnpaid: true });
    expect(book.checksOf(due, book.payees.get(pk)!).map(({ grossAmount }) => grossAmount)).toEqual(
      gross,
    );
    expect(await isNamed()).toBe(false);
  },
);

test('A raise on January 1 splits only the pay period that it falls into', async () => {
  const split = async (payPeriod: KeptPayPeriod) =>
    (await payees(payPeriod)).some(({ worker }) => worker?.defaultSplitPayRate);
  expect([await split(due), await split(next)]).toEqual(
    [due, next].map((one) => one.startDate.year !== one.endDate.year),
  );
});

const hours = (some: number) => ({ clientPayCompId: '1001', hours: some });
test.each<
  [what: string, checks: [kind: object, ...lines: object[]][], gross: number[], deducted: number]
>([
  [
    'hours on two checks are replaced',
    [
      [{}, hours(40)],
      [{}, hours(40)],
    ],
    [1960],
    134.05,
  ],
  [
    'a bonus on the second one stays',
    [
      [{}, hours(40)],
      [{}, hours(40), bonus],
    ],
    [1960, 300],
    146.05,
  ],
  [
    'a bonus on the first one stays',
    [
      [{}, bonus],
      [{}, hours(40)],
    ],
    [300, 1960],
    146.05,
  ],
  ['who has had hours by hand keeps them', [[byHand, hours(10)]], [245], 0],
])('Standard pay for all payees pays nobody twice: %s', async (_what, entered, gross, deducted) => {
  const checks = entered.map(([changes, ...lines], index) => ({
    id: { correlationId: `check-${index}` },
    changes,
    payComponents: lines.map((line, place) => ({
      id: null,
      correlationId: `line-${index}-${place}`,
      changes: line,
    })),
  }));
  await ask(`/checks/${idOf(due)}/save`, { payees: [{ pk: '1', checks }] });
  for (const _ of [1, 2]) {
    await ask(`/quickpayroll/paystandard/${idOf(due)}`, { workerPKs: ['1'] });
    const paid = book.checksOf(due, book.payees.get('1')!);
    expect(paid.map(({ grossAmount }) => grossAmount)).toEqual(gross);
    expect(paid.reduce((sum, { deductionAmount }) => sum + Number(deductionAmount), 0)).toBeCloseTo(
      deducted,
      5,
    );
  }
});

test('Automatic checks add the salary for payees who have only a bonus or an allowance', async () => {
  const checks = [
    {
      id: { correlationId: 'own' },
      changes: {},
      payComponents: [{ id: null, correlationId: 'line', changes: bonus }],
    },
  ];
  await ask(`/checks/${idOf(due)}/save`, { payees: [{ pk: '5', checks }] });
  const grossOf = (pk: string) =>
    book.checksOf(due, book.payees.get(pk)!).map(({ grossAmount }) => grossAmount);
  const createChecks = async (isAutoCheckForPaySalary: boolean) => {
    Object.assign(book.preferences, { isAutoCheckForPaySalary });
    await ask(`/quickpayroll/autopay/${idOf(due)}`, {});
    return [grossOf('2'), grossOf('5')];
  };
  expect(await createChecks(false)).toEqual([[40], [300]]);
  expect(await createChecks(true)).toEqual([[2924.62], [3269.23, 300]]);
});

test('Automatic checks with standard hours are created for active employees, not for those on leave', async () => {
  Object.assign(book.preferences, { isAutoCheckForPayHourly: true });
  await ask(`/quickpayroll/autopay/${idOf(due)}`, {});
  const found = ['1', '7', '10'].map((pk) => book.payees.get(pk)!);
  expect(
    found.map((payee) => [
      payee.worker?.employmentStatusType?.name,
      book.checksOf(due, payee).length,
    ]),
  ).toEqual([
    ['Active', 1],
    ['Inactive', 0],
    ['Inactive', 0],
  ]);
});

// The worker's own job is J6, and part of the pay goes to J7. The pay period ends on Sunday,
// December 27.
test.each([
  ['J6', '2026-12-25', 'J6', true],
  ['J6', '2026-12-23', undefined, false],
  ['J7', '2026-12-23', 'J6', false],
])(
  'A job gets no standard pay for workdays after its last day: %s ends on %s',
  (ended, lastDay, charged, isSpread) => {
    const builders = visitor('group', 'A10140');
    const { jobs } = builders.world.book('company', builders.company);
    jobs.end(jobs.find({ entityKey: ended })!, CalendarDate.of(lastDay));
    const payPeriod = builders.book.payPeriods.find(isOpen)!;
    const payee = builders.book
      .payeesOf(payPeriod)
      .find(({ worker }) => worker?.homeJob?.id === 'J6' && worker.hasAutoDist)!;
    const [regular] = builders.book.payStandard(payPeriod, payee).payComponents;
    expect(regular!.job?.id).toEqual(charged);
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
  const saved = placeEditor.save({ locationName: 'Denver', address }, false, 'en');
  if (!('companyLocation' in saved)) throw new Error('The place isn’t saved.');
  placeEditor.move(saved.companyLocation!.primaryId.entityKey, [company.people[0]!.weid]);

  await ask(`/quickpayroll/paystandard/${idOf(due)}`, { workerPKs: ['1', '2'] });
  const taxesIn = (payPeriod: KeptPayPeriod, pk: string) =>
    book
      .checksOf(payPeriod, book.payees.get(pk)!)[0]!
      .checkWithholdings!.stateWithholdings.map(({ name }) => name);
  expect(taxesIn(due, '1')).toEqual(['Colorado Income Tax', 'Colorado Paid Leave']);
  for (const stays of [taxesIn(due, '2'), taxesIn(released, '1')])
    expect(stays).toEqual(['Ohio Income Tax']);
});

test('New employees appear in a payroll that was already opened, and have checks in past ones', async () => {
  await payees(due);
  world.setHeadcount(company, 60);
  for (const payPeriod of [due, released]) {
    const workers = (await payees(payPeriod)).filter(({ worker }) => worker);
    const paid = workers.filter(({ totals }) => totals!.checkCount === 1);
    expect(workers.length).toBe(60);
    expect(paid.length).toEqual(payPeriod === released ? 60 : 0);
  }
});

test('A payroll reflects staff changes, and former employees stay in the payrolls that paid them', async () => {
  const [first, ...people] = company.people;
  const [, starter] = company.inactivePeople;
  expect((await keys(due)).includes('1')).toBe(true);
  expect((await keys(due)).includes(starter!.workerId)).toBe(false);

  first!.status = 'left';
  starter!.status = 'active';
  starter!.lastName = 'Nowak';
  company.people = [...people, starter!];
  company.inactivePeople = [first!];
  const now = await payees(due);
  expect(
    now.find(({ pk }) => pk === starter!.workerId)?.worker?.demographics?.partyName?.lastName,
  ).toBe('Nowak');
  expect(now.some(({ pk }) => pk === '1')).toBe(false);
  expect(await keys(released)).toContain('1');
});

test('An employee who left during the pay period is listed as without a check and can still be paid', async () => {
  const [marisol, ...people] = company.people;
  const named = async (payPeriod: KeptPayPeriod) => {
    const { data } = await ask<WorkerRecord[]>(
      `/workerswithoutchecks?payperiodid=${idOf(payPeriod)}`,
    );
    return data.flatMap(({ workerID, employmentStatusType }) =>
      workerID?.entityKey === '1' ? [employmentStatusType?.name] : [],
    );
  };
  const before = await named(due);
  marisol!.status = 'left';
  world.book('people', company).factsOf(marisol!).lastDay = due.startDate.day;
  company.people = people;
  company.inactivePeople = [...company.inactivePeople, marisol!];
  expect(before).toEqual(['Active']);
  expect(await named(due)).toEqual(['Terminated']);
  expect(await named(next)).toEqual([]);
  expect(await keys(due)).not.toContain('1');

  await ask(`/payees/${idOf(due)}/add`, { pks: ['1'] });
  expect(await named(due)).toEqual(['Terminated']);
  await ask(`/quickpayroll/paystandard/${idOf(due)}`, { workerPKs: ['1'] });
  expect(await named(due)).toEqual([]);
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
  const { data } = await change({ checkDate: next.checkDate.day });
  expect(data.submitDate).toEqual(JSON.parse(JSON.stringify(next.submitDate)));
  expect(data.isScheduledCheckDateModified).toBe(true);
});

test('A payroll moved to another year is taxed based on the pay of that year', async () => {
  const payee = book.payees.get('1')!;
  const pay = async (payPeriod: KeptPayPeriod, overrideAmount: number) => {
    const bonus = {
      id: null,
      correlationId: 'bonus',
      changes: { clientPayCompId: '1006', overrideAmount },
    };
    const checks = [
      { id: { correlationId: `${overrideAmount}` }, changes: {}, payComponents: [bonus] },
    ];
    await ask(`/checks/${idOf(payPeriod)}/save`, { payees: [{ pk: '1', checks }] });
  };
  await pay(next, 200_000);
  await pay(due, 1000);
  const socialSecurity = () => {
    const [check] = book.checksOf(due, payee);
    return Number(
      check!.checkWithholdings!.federalWithholdings.find((tax) => tax.isSocialSecurity)!.taxAmount,
    );
  };
  const before = socialSecurity();
  await change({ checkDate: '2027-01-29' });
  expect(before).toBeGreaterThan(0);
  expect(socialSecurity()).toBe(0);
});

test.each<[string, Partial<PayPeriodChange>]>([
  ['DATES117', { startDate: '2100-01-01' }],
  ['DATES118', { checkDate: '2020-01-02' }],
  // The date is a Saturday.
  ['DATES119', { checkDate: '2101-01-01' }],
])('Error %s: a pay period can’t be changed to %o', async (messageId, changes) => {
  const before = { ...due };
  expect((await change(changes)).messages).toMatchObject([{ messageId }]);
  expect(due).toEqual(before);
});
