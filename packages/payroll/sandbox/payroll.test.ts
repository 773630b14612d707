import { createSandbox } from '@vandrel/sandbox';
import { filledCsvLinesOf } from '@vandrel/sandbox/cells';
import { clientAccessOf } from '@vandrel/sandbox/services/client-access';
import type { Session } from '@vandrel/sandbox/world';
import { beforeEach, expect, test } from 'vitest';
import type {
  Answer,
  CheckChanges,
  PartChanges,
  PayComponentRecord,
  PayeeRecord,
  PayPeriod,
  SaveChecksAnswer,
  WithholdingsAnswer,
} from '../src/records/records';
import { daysOutsidePayPeriod, readTime } from './time-file';
import { visitor } from './visitor-for-tests';

const bakery = 'ca:0071 4482';
let ask: <T>(
  path: string,
  body?: unknown,
  account?: string,
) => Promise<Answer<T> & { status: number }>;
let payPeriod: string;
let session: Session;
let colleague: Session;
let access: ReturnType<typeof clientAccessOf>;

beforeEach(async () => {
  const sandbox = createSandbox('cbennett');
  const { sessions, users } = sandbox.world;
  session = sessions.get('cbennett')!;
  colleague = { user: users.find((one) => one.username === 'staff')!, startedAt: 0 };
  sessions.set('other', colleague);
  access = clientAccessOf(sandbox.world);
  access.begin('0071 4482', session, false);
  ask = async (path, body, account = bakery) => {
    const answer = await sandbox.fetch(
      `/payroll-rem${path}?${new URLSearchParams({ cltacctnbrs: account })}`,
      {
        headers: { 'accept-language': 'en' },
        ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }),
      },
    );
    return { status: answer.status, ...(await answer.json()) };
  };
  const { data } = await ask<PayPeriod[]>('/payperiods');
  payPeriod = data.find((one) => one.payPeriodStatusType?.id === 'INITIAL')!.primaryId.entityKey;
});

type Line = PartChanges<PayComponentRecord>;
const entry = (clientPayCompId: string, changes: Line['changes']): Line => ({
  id: null,
  correlationId: `line-${clientPayCompId}`,
  changes: { clientPayCompId, ...changes },
});
const save = (
  pk: string,
  lines: Line[],
  id: object = { correlationId: 'check' },
  changes: CheckChanges['changes'] = {},
) =>
  ask<SaveChecksAnswer>(`/checks/${payPeriod}/save`, {
    payees: [{ pk, checks: [{ id, changes, payComponents: lines }] }],
  });

test.each([
  ['an unknown pay component', '1', [entry('9999', { hours: 1 })], 'PAYCOMP103'],
  ['more hours than a fortnight has', '1', [entry('1001', { hours: 336.01 })], 'PAYENTRY407'],
  [
    'less than the minimum wage',
    '1',
    [entry('1001', { hours: 8, overrideRate: '10.44' })],
    'RATE102',
  ],
  [
    'overtime for less than regular hours',
    '1',
    [entry('1001', { hours: 8, overrideRate: 40 }), entry('1002', { hours: 1 })],
    'RATE103',
  ],
  [
    'deductions beyond the pay',
    '1',
    [entry('1001', { hours: 1 }), entry('1035', { overrideAmount: 500 })],
    'NETPAY101',
  ],
  ['pay that is taken back', '1', [entry('1006', { overrideAmount: -5 })], 'NETPAY101'],
  ['what is no amount', '1', [entry('1006', { overrideAmount: 'all of it' })], 'FIGURE105'],
  ['what nobody earns', '1', [entry('1006', { overrideAmount: 1e9 })], 'FIGURE105'],
  ['what only the service says', '1', [entry('1001', { hours: 80, rate: 900 })], 'FIELD107'],
  ['an unknown payee', '99', [entry('1006', { overrideAmount: 1 })], 'CHECK104'],
])('A save is refused without storing anything: %s', async (_, pk, lines, messageId) => {
  const { data, messages } = await save(pk, lines);
  expect(data.payPeriodChecks).toEqual([]);
  expect(messages.map((one) => one.messageId)).toEqual([messageId]);
  expect(data.payPeriod.checkCount).toBe(0);
});

test('Sending the same save again changes nothing', async () => {
  const lines = [entry('1001', { hours: 80 })];
  const first = await save('1', lines);
  const second = await save('1', lines);
  expect(second.data).toEqual(first.data);
  // Marisol Alvarez earns 24.50 an hour. She has a medical plan, pays 4% for retirement, and union
  // dues.
  expect(first.data.payPeriodChecks[0]).toMatchObject({
    grossAmount: 1960,
    deductionAmount: 134.05,
    taxAmount: 400.82,
    netPayAmount: 1425.13,
  });
  const { data } = await ask<PayeeRecord[]>(`/payees/${payPeriod}/checks`, { pks: ['1'] });
  expect(data[0]).toMatchObject({
    totals: { amount: 1960, hours: 80, checkCount: 1 },
    checks: [{ grossAmount: 1960 }],
  });
});

test.each([
  ['a phone allowance', '2', 0],
  ['a medical plan and union dues', '1', 20],
])('A bonus payroll doesn’t include %s a second time', async (_what, pk, deductionAmount) => {
  const { data: payPeriods } = await ask<PayPeriod[]>('/payperiods');
  payPeriod = payPeriods.find(({ description }) => description === 'Bonuses')!.primaryId.entityKey;
  const { data } = await save(pk, [entry('1006', { overrideAmount: 500 })]);
  expect(data.payPeriodChecks[0]).toMatchObject({ grossAmount: 500, deductionAmount });
});

test('An additional check has a retirement deduction, but no second medical plan or union dues', async () => {
  await save('1', [entry('1001', { hours: 80 })]);
  const { data } = await save('1', [entry('1006', { overrideAmount: 500 })], {
    correlationId: 'bonus',
  });
  expect(data.payPeriodChecks[0]).toMatchObject({ grossAmount: 500, deductionAmount: 20 });
});

test('A deduction due once per payroll is taken once across two checks, and in full if the first is small', async () => {
  const check = (correlationId: string, line: Line) => ({
    id: { correlationId },
    changes: {},
    payComponents: [line],
  });
  // Omar Khalil has a medical plan for 46.15, and pays 120 in child support.
  const saved = async (pk: string, ...checks: CheckChanges[]) => {
    const { data } = await ask<SaveChecksAnswer>(`/checks/${payPeriod}/save`, {
      payees: [{ pk, checks }],
    });
    return data.payPeriodChecks.map(({ deductionAmount }) => deductionAmount);
  };
  const hours = check('hours', entry('1001', { hours: 80 }));
  const bonus = check('bonus', entry('1006', { overrideAmount: 30 }));
  expect(await saved('1', hours, bonus)).toEqual([134.05, 1.2]);
  expect([
    ...(await saved('11', bonus)),
    ...(await saved('11', hours)),
    ...(await saved('11', bonus)),
  ]).toEqual([30, 136.15, 30]);
});

test('Child support moves to the remaining wages when its check is deleted, and never to a bonus', async () => {
  const checksLeft = async () => {
    const { data } = await ask<PayeeRecord[]>(`/payees/${payPeriod}/checks`, { pks: ['11'] });
    return data[0]!.checks!.filter(({ id }) => id.entityKey);
  };
  await save('11', [entry('1001', { hours: 80 })], { correlationId: 'first' });
  await save('11', [entry('1006', { overrideAmount: 500 })], { correlationId: 'bonus' });
  await save('11', [entry('1001', { hours: 40 })], { correlationId: 'second' });
  const deducted = async () => {
    const checks = await checksLeft();
    return Object.fromEntries(checks.map((one) => [one.id.correlationId, one.deductionAmount]));
  };
  expect(await deducted()).toEqual({ first: 166.15, bonus: 0, second: 0 });
  for (const id of ['first', 'second']) {
    const checks = await checksLeft();
    const check = checks.find((one) => one.id.correlationId === id)!;
    await ask(`/checks/${payPeriod}/delete`, { pk: '11', checkId: check.id.entityKey });
    if (id === 'first') expect(await deducted()).toEqual({ bonus: 0, second: 166.15 });
  }
  expect(await deducted()).toEqual({ bonus: 0 });
});

test('An additional amount entered for a deduction is deducted too', async () => {
  const more = entry('1032', { additionalAmountOverride: 25 });
  const { data } = await save('1', [
    entry('1001', { hours: 80 }),
    { ...more, correlationId: 'check-1032' },
  ]);
  expect(data.payPeriodChecks[0]).toMatchObject({ deductionAmount: 159.05 });
});

test('A cleared deduction percentage returns to the usual percentage, not to a dollar amount', async () => {
  const share = (percent: number | null) => ({
    ...entry('1032', { percent }),
    correlationId: 'check-1032',
  });
  const deducted = async (percent: number | null) => {
    const { data } = await save('1', [entry('1001', { hours: 80 }), share(percent)]);
    return data.payPeriodChecks[0]!.deductionAmount;
  };
  expect(await deducted(0)).toBe(55.65);
  expect(await deducted(null)).toBe(134.05);
});

test('A check can be calculated from the desired net pay, and a manual check has to add up', async () => {
  const kind = (
    checkType: 'PRE_CALCD' | 'MANUAL',
    checkEntryMethod: 'NTOG' | 'ENTERED',
    netPayAmount: string,
  ) => ({
    checkType: { value: checkType },
    checkParameters: { checkEntryMethod },
    netPayAmount,
  });
  const bonus = entry('1006', { grossUpToEarningIndicator: true });
  const { data } = await save(
    '1',
    [bonus],
    { correlationId: 'net' },
    kind('PRE_CALCD', 'NTOG', '1000'),
  );
  const { grossAmount, taxAmount, netPayAmount } = data.payPeriodChecks[0]!;
  expect(netPayAmount).toBe(1000);
  expect(Number(grossAmount) - Number(taxAmount)).toBeCloseTo(1000, 5);
  expect(Number(taxAmount)).toBeGreaterThan(200);
  const without = await save(
    '1',
    [entry('1006', {})],
    { correlationId: 'none' },
    kind('PRE_CALCD', 'NTOG', '1000'),
  );
  expect(without.messages[0]).toMatchObject({ messageId: 'GROSS108' });
  const written = (net: string) =>
    save(
      '1',
      [entry('1006', { overrideAmount: 150 })],
      { correlationId: 'hand' },
      kind('MANUAL', 'ENTERED', net),
    );
  expect((await written('100')).messages[0]).toMatchObject({ messageId: 'NETPAY103' });
  expect((await written('150')).data.payPeriodChecks[0]).toMatchObject({
    grossAmount: 150,
    netPayAmount: 150,
  });
});

test('A deleted check can’t be saved, and other companies’ payrolls can’t be opened', async () => {
  expect((await save('1', [], { entityKey: '1', correlationId: 'old' })).messages[0]).toMatchObject(
    { messageId: 'CHECK104' },
  );
  const statuses = await Promise.all(
    ['ca:0088 1720', 'ca:A10071', ''].map(
      async (account) => (await ask('/payperiods', undefined, account)).status,
    ),
  );
  expect(statuses).toEqual([403, 400, 400]);
});

test('Only the user who has the company open can change its payroll, until a colleague takes over', async () => {
  const outcome = async () => {
    const { status, messages } = await save('1', [entry('1006', { overrideAmount: 100 })]);
    return messages[0]?.messageText ?? status;
  };
  const client = '0071 4482';
  const tab = access.begin(client, session, false)!;
  access.end(tab.id);
  expect(access.begin(client, colleague, false)).toBeUndefined();
  expect(await outcome()).toBe(200);

  const taken = access.begin(client, colleague, true)!;
  expect(await outcome()).toMatch(
    /^Theo Lindgren \(service team\) is working on Juniper & Finch Bakery now/,
  );
  expect((await ask(`/payees/${payPeriod}/checks`, { pks: ['1'] })).status).toBe(200);
  access.begin(client, session, true);
  expect(await outcome()).toBe(200);

  access.end(taken.id);
  for (const { id } of access.open) access.end(id);
  expect(await outcome()).toMatch(/^Juniper & Finch Bakery isn’t open/);
  access.begin(client, colleague, false);
  expect(await outcome()).toMatch(
    /^Theo Lindgren \(service team\) has Juniper & Finch Bakery open/,
  );
});

test('A bookkeeper never receives tax IDs', async () => {
  const numbersFor = async (username: string) => {
    const { book, ask: askAs } = visitor(username);
    const id = book.payPeriods.find(
      ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
    )!.primaryId.entityKey;
    const answers = await Promise.all([
      askAs(`/payees/${id}`),
      askAs(`/payees/${id}/others`),
      askAs(`/payees/${id}/checks`, { pks: ['1'] }),
      askAs(`/workerswithoutchecks?payperiodid=${id}`),
    ]);
    return answers.map(({ data }) => /"(ssn|fein)":/.test(JSON.stringify(data)));
  };
  expect(await numbersFor('bookkeeper')).toEqual(Array(4).fill(false));
  expect(await numbersFor('admin')).toEqual(Array(4).fill(true));
});

type Told = [messageId: string, amounts: number];
test.each<[string, Line[], tax: string | undefined, Told, Told]>([
  [
    'what is taken is more than they earn',
    [entry('1001', { hours: 1 })],
    '100',
    ['NETPAY101', 1],
    ['NETPAY102', 0],
  ],
  // Only the minimum wage can be shown, because it is public.
  [
    'less than that',
    [entry('1002', { hours: 1, overrideOvertimeFactor: '0.1' })],
    undefined,
    ['RATE102', 2],
    ['RATE104', 1],
  ],
  [
    'overtime for less than regular hours',
    [entry('1001', { hours: 1 }), entry('1002', { hours: 1, overrideOvertimeFactor: '0.9' })],
    undefined,
    ['RATE103', 2],
    ['RATE105', 0],
  ],
])(
  'An error doesn’t reveal pay to users who may not see it: %s',
  async (_, payComponents, amount, whole, withoutPay) => {
    const toldTo = async (username: string): Promise<Told> => {
      const { book, ask: askAs } = visitor(username, 'A10088');
      const id = book.payPeriods.find(
        ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
      )!.primaryId.entityKey;
      const [{ pk }] = (await askAs<PayeeRecord[]>(`/payees/${id}`)).data as [PayeeRecord];
      const { data } = await askAs<WithholdingsAnswer>(`/checks/${id}/withholdings`, {
        pk,
        correlationId: 'check',
      });
      const { id: taxId, name, availableCalculationMethods } = data.federalWithholdings![0]!;
      const selectedCalculationMethod = availableCalculationMethods.find(
        ({ type }) => typeof type !== 'string' && type.value === 'OVERRIDE',
      );
      const withholdings = amount
        ? [{ id: taxId, name, state: null, changes: { selectedCalculationMethod, amount } }]
        : [];
      const checks = [{ id: { correlationId: 'check' }, changes: {}, payComponents, withholdings }];
      const [message] = (await askAs(`/checks/${id}/save`, { payees: [{ pk, checks }] })).messages;
      return [message!.messageId, message!.messageText.match(/\d+\.\d\d/g)?.length ?? 0];
    };
    expect(await toldTo('admin')).toEqual(whole);
    expect(await toldTo('advisor')).toEqual(withoutPay);
  },
);

test('Users who can’t see pay are told if a hidden amount keeps their entered hours from being paid', async () => {
  const toldTo = async (username: string) => {
    const { book, ask: askAs } = visitor(username, 'A10088');
    const open = book.payPeriods.find(
      ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
    )!;
    const payee = book.payeesOf(open).find(({ workerPayType }) => workerPayType === 'HOURLY')!;
    const { id, payComponents } = book.payStandard(open, payee);
    payComponents[0]!.overrideAmount = 500;
    const changes = [{ ...entry('1001', { hours: 40 }), id: payComponents[0]!.id }];
    const checks = [{ id, changes: {}, payComponents: changes }];
    const { data, messages } = await askAs<SaveChecksAnswer>(
      `/checks/${open.primaryId.entityKey}/save`,
      {
        payees: [{ pk: payee.pk, checks }],
      },
    );
    return [
      data.payPeriodChecks.length,
      messages.map(({ messageId, messageStatus }) => `${messageId} ${messageStatus}`),
    ];
  };
  expect(await toldTo('admin')).toEqual([1, []]);
  expect(await toldTo('advisor')).toEqual([1, ['PAY126 WARNING']]);
});

test('An advisor can’t pay an invoice from the company’s account', async () => {
  const pay = async (username: string) => {
    const { sandbox, book } = visitor(username, 'A10088');
    const { holdId, amount, existingBankAccount } = book.health.invoice!;
    const body = JSON.stringify({ holdId, paymentAmount: amount, ...existingBankAccount });
    const { status } = await sandbox.fetch('/intelligentpayroll-rem/invoicepayment/A10088', {
      method: 'POST',
      body,
    });
    return [status, book.health.isHeld];
  };
  expect(await pay('advisor')).toEqual([403, true]);
  expect(await pay('admin')).toEqual([200, false]);
});

test('A tax is identified by its state and name, whatever ID the page has given it', async () => {
  const check = { pk: '1', correlationId: 'check' };
  const { localWithholdings } = (
    await ask<WithholdingsAnswer>(`/checks/${payPeriod}/withholdings`, check)
  ).data;
  const { name, state, availableCalculationMethods } = localWithholdings![0]!;
  const selectedCalculationMethod = availableCalculationMethods.find(
    ({ type }) => typeof type !== 'string' && type.value === 'OVERRIDE',
  );
  const withholdings = [
    { id: 'page-1', name, state, changes: { selectedCalculationMethod, amount: 7 } },
  ];
  const checks = [
    {
      id: { correlationId: 'check' },
      changes: {},
      payComponents: [entry('1001', { hours: 8 })],
      withholdings,
    },
  ];
  const { data } = await ask<SaveChecksAnswer>(`/checks/${payPeriod}/save`, {
    payees: [{ pk: '1', checks }],
  });
  expect(data.payPeriodChecks[0]!.checkWithholdings!.localWithholdings[0]).toMatchObject({
    name,
    taxAmount: 7,
  });
});

test.each<[line: string, who: string | undefined]>([
  ['128,"Iyer, Ravi",30', 'Ravi Iyer'],
  ['128,R. Iyer,30', 'Ravi Iyer'],
  ['128,,30', 'Ravi Iyer'],
  [',Ravi Iyer,30', 'Ravi Iyer'],
  // The number of one worker with the name of another.
  ['128,"Duarte, Celia",30', undefined],
])('A time import row is matched to the right employee or to none: %s', (line, who) => {
  const workers = [
    { id: '1', refNbr: '128', workerName: 'Ravi Iyer', paidBy: 'HOUR' as const },
    { id: '2', refNbr: '127', workerName: 'Celia Duarte', paidBy: 'HOUR' as const },
  ];
  const [check] = readTime(filledCsvLinesOf(`Employee number,Name,Regular\n${line}`), workers, [])!;
  expect(check!.worker?.workerName).toBe(who);
});

test.each<[head: string, lines: string, other: [first: string, last: string] | undefined]>([
  ['Week ending', '12/27/2026', ['2026-12-27', '2026-12-27']],
  ['Date', '12/27/26\n2026-12-28', ['2026-12-27', '2026-12-28']],
  // The last night shift ends after the pay period.
  ['Date', '12/28/2026\n1/4/2027', undefined],
  ['Hire date', '3/1/2020', undefined],
])(
  'A time import checks whether dates fall outside the pay period: %s %s',
  (head, lines, other) => {
    const payPeriod = { startDate: { day: '2026-12-28' }, endDate: { day: '2027-01-03' } };
    const found = daysOutsidePayPeriod(filledCsvLinesOf(`${head}\n${lines}`), payPeriod as never);
    expect(found && [found.startDate, found.endDate]).toEqual(other);
  },
);
