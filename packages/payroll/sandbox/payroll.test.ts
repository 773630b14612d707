import { createSandbox } from '@vandrel/sandbox';
import { filledCsvLinesOf } from '@vandrel/sandbox/cells';
import { clientAccessBookOf } from '@vandrel/sandbox/services/client-access';
import type { Session } from '@vandrel/sandbox/world';
import { beforeEach, expect, test } from 'vitest';
import type {
  Answer,
  CheckChanges,
  NumberOrText,
  PartChanges,
  PayComponentRecord,
  PayeeRecord,
  PayPeriod,
  SaveChecksAnswer,
  TaxChanges,
  WithholdingRecord,
  WithholdingsAnswer,
} from '../src/records/records';
import {
  bonusId,
  overtimePayId,
  regularPayId,
  retirementPlanId,
  uniformId,
} from './companies/catalogue';
import { daysOutsidePayPeriod, readTime } from './time-file';
import { enteredCheck, enteredLine, visitor } from './visitor-for-tests';

const bakery = 'ca:0071 4482';
let ask: <T>(
  path: string,
  body?: unknown,
  account?: string,
) => Promise<Answer<T> & { status: number }>;
let payPeriod: string;
let session: Session;
let colleague: Session;
let access: ReturnType<typeof clientAccessBookOf>;

beforeEach(async () => {
  const sandbox = createSandbox('cbennett');
  const { sessions, users } = sandbox.world;
  session = sessions.get('cbennett')!;
  colleague = { user: users.find((one) => one.username === 'staff')!, startedAt: 0 };
  sessions.set('other', colleague);
  access = clientAccessBookOf(sandbox.world);
  access.begin('0071 4482', session, { takesOver: false });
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
  {
    title: 'an unknown pay component',
    pk: '1',
    lines: [enteredLine('9999', { hours: 1 })],
    messageId: 'PAYCOMP103',
  },
  {
    title: 'more hours than a fortnight has',
    pk: '1',
    lines: [enteredLine(regularPayId, { hours: 336.01 })],
    messageId: 'PAYENTRY407',
  },
  {
    title: 'less than the minimum wage',
    pk: '1',
    lines: [enteredLine(regularPayId, { hours: 8, overrideRate: '10.44' })],
    messageId: 'RATE102',
  },
  {
    title: 'overtime for less than regular hours',
    pk: '1',
    lines: [
      enteredLine(regularPayId, { hours: 8, overrideRate: 40 }),
      enteredLine(overtimePayId, { hours: 1 }),
    ],
    messageId: 'RATE103',
  },
  {
    title: 'deductions beyond the pay',
    pk: '1',
    lines: [
      enteredLine(regularPayId, { hours: 1 }),
      enteredLine(uniformId, { overrideAmount: 500 }),
    ],
    messageId: 'NETPAY101',
  },
  {
    title: 'pay that is taken back',
    pk: '1',
    lines: [enteredLine(bonusId, { overrideAmount: -5 })],
    messageId: 'NETPAY101',
  },
  {
    title: 'a text that is no amount',
    pk: '1',
    lines: [enteredLine(bonusId, { overrideAmount: 'all of it' })],
    messageId: 'FIGURE105',
  },
  {
    title: 'an impossible amount',
    pk: '1',
    lines: [enteredLine(bonusId, { overrideAmount: 1e9 })],
    messageId: 'FIGURE105',
  },
  {
    title: 'a rate that only the service sets',
    pk: '1',
    lines: [enteredLine(regularPayId, { hours: 80, rate: 900 })],
    messageId: 'FIELD107',
  },
  {
    title: 'an unknown payee',
    pk: '99',
    lines: [enteredLine(bonusId, { overrideAmount: 1 })],
    messageId: 'CHECK104',
  },
])('A save is refused without storing anything: $title', async ({ pk, lines, messageId }) => {
  const { data, messages } = await save(pk, lines);
  expect(data.payPeriodChecks).toEqual([]);
  expect(messages.map((one) => one.messageId)).toEqual([messageId]);
  expect(data.payPeriod.checkCount).toBe(0);
});

test('Sending the same save again changes nothing', async () => {
  const lines = [enteredLine(regularPayId, { hours: 80 })];
  const first = await save('1', lines);
  const repeated = await save('1', lines);
  expect(repeated.data).toEqual(first.data);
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
  const { data } = await save(pk, [enteredLine(bonusId, { overrideAmount: 500 })]);
  expect(data.payPeriodChecks[0]).toMatchObject({ grossAmount: 500, deductionAmount });
});

test('An additional check has a retirement deduction, but no second medical plan or union dues', async () => {
  await save('1', [enteredLine(regularPayId, { hours: 80 })]);
  const { data } = await save('1', [enteredLine(bonusId, { overrideAmount: 500 })], {
    correlationId: 'bonus',
  });
  expect(data.payPeriodChecks[0]).toMatchObject({ grossAmount: 500, deductionAmount: 20 });
});

test('A deduction due once per payroll is taken once across two checks, and in full if the first is small', async () => {
  const deductedOn = async (pk: string, ...checks: CheckChanges[]) => {
    const { data } = await ask<SaveChecksAnswer>(`/checks/${payPeriod}/save`, {
      payees: [{ pk, checks }],
    });
    return data.payPeriodChecks.map(({ deductionAmount }) => deductionAmount);
  };
  const wages = enteredCheck('wages', enteredLine(regularPayId, { hours: 80 }));
  const bonus = enteredCheck('bonus', enteredLine(bonusId, { overrideAmount: 30 }));
  expect(await deductedOn('1', wages, bonus)).toEqual([134.05, 1.2]);
  // Omar Khalil has a medical plan for 46.15, and pays 120 in child support.
  expect(await deductedOn('11', bonus)).toEqual([30]);
  expect(await deductedOn('11', wages)).toEqual([136.15]);
  expect(await deductedOn('11', bonus)).toEqual([30]);
});

test('Child support moves to the remaining wages when its check is deleted, and never to a bonus', async () => {
  const savedChecks = async () => {
    const { data } = await ask<PayeeRecord[]>(`/payees/${payPeriod}/checks`, { pks: ['11'] });
    return data[0]!.checks!.filter(({ id }) => id.entityKey);
  };
  const deductedByCheck = async () => {
    const checks = await savedChecks();
    return Object.fromEntries(
      checks.map((check) => [check.id.correlationId, check.deductionAmount]),
    );
  };
  const userDeletes = async (correlationId: string) => {
    const checks = await savedChecks();
    const check = checks.find(({ id }) => id.correlationId === correlationId)!;
    await ask(`/checks/${payPeriod}/delete`, { pk: '11', checkId: check.id.entityKey });
  };
  await save('11', [enteredLine(regularPayId, { hours: 80 })], { correlationId: 'first' });
  await save('11', [enteredLine(bonusId, { overrideAmount: 500 })], { correlationId: 'bonus' });
  await save('11', [enteredLine(regularPayId, { hours: 40 })], { correlationId: 'second' });
  expect(await deductedByCheck()).toEqual({ first: 166.15, bonus: 0, second: 0 });

  await userDeletes('first');
  expect(await deductedByCheck()).toEqual({ bonus: 0, second: 166.15 });

  await userDeletes('second');
  expect(await deductedByCheck()).toEqual({ bonus: 0 });
});

test('An additional amount entered for a deduction is deducted too', async () => {
  const more = enteredLine(retirementPlanId, { additionalAmountOverride: 25 });
  const { data } = await save('1', [
    enteredLine(regularPayId, { hours: 80 }),
    { ...more, correlationId: 'check-1032' },
  ]);
  expect(data.payPeriodChecks[0]).toMatchObject({ deductionAmount: 159.05 });
});

test('A cleared deduction percentage returns to the usual percentage, not to a dollar amount', async () => {
  const share = (percent: number | null) => ({
    ...enteredLine(retirementPlanId, { percent }),
    correlationId: 'check-1032',
  });
  const deducted = async (percent: number | null) => {
    const { data } = await save('1', [enteredLine(regularPayId, { hours: 80 }), share(percent)]);
    return data.payPeriodChecks[0]!.deductionAmount;
  };
  expect(await deducted(0)).toBe(55.65);
  expect(await deducted(null)).toBe(134.05);
});

test('A check can be calculated from the desired net pay if the user has chosen the earning', async () => {
  const netPayOf1000: CheckChanges['changes'] = {
    checkType: { value: 'PRE_CALCD' },
    checkParameters: { checkEntryMethod: 'NTOG' },
    netPayAmount: '1000',
  };
  const bonus = enteredLine(bonusId, { grossUpToEarningIndicator: true });
  const { data } = await save('1', [bonus], { correlationId: 'net' }, netPayOf1000);
  const { grossAmount, taxAmount, netPayAmount } = data.payPeriodChecks[0]!;
  expect(netPayAmount).toBe(1000);
  expect(Number(grossAmount) - Number(taxAmount)).toBeCloseTo(1000, 5);
  expect(Number(taxAmount)).toBeGreaterThan(200);

  const withoutChosenEarning = [enteredLine(bonusId, {})];
  const refused = await save('1', withoutChosenEarning, { correlationId: 'none' }, netPayOf1000);
  expect(refused.messages[0]).toMatchObject({ messageId: 'GROSS108' });
});

test('The entered net pay of a manual check has to match its pay', async () => {
  const saveManualCheck = (netPayAmount: string) =>
    save(
      '1',
      [enteredLine(bonusId, { overrideAmount: 150 })],
      { correlationId: 'manual' },
      {
        checkType: { value: 'MANUAL' },
        checkParameters: { checkEntryMethod: 'ENTERED' },
        netPayAmount,
      },
    );
  const refused = await saveManualCheck('100');
  expect(refused.messages[0]).toMatchObject({ messageId: 'NETPAY103' });
  const saved = await saveManualCheck('150');
  expect(saved.data.payPeriodChecks[0]).toMatchObject({ grossAmount: 150, netPayAmount: 150 });
});

test('A deleted check can’t be saved', async () => {
  const { messages } = await save('1', [], { entityKey: '1', correlationId: 'deleted' });
  expect(messages[0]).toMatchObject({ messageId: 'CHECK104' });
});

test.each([
  ['another company’s account number', 'ca:0088 1720', 403],
  ['a company ID', 'ca:A10071', 400],
  ['no account number', '', 400],
])('A request for payrolls with %s is refused', async (_, account, status) => {
  const answer = await ask('/payperiods', undefined, account);
  expect(answer.status).toBe(status);
});

test('Only the user who has the company open can change its payroll, until a colleague takes over', async () => {
  const client = '0071 4482';
  const open = (user: Session) => access.begin(client, user, { takesOver: false });
  const takeOver = (user: Session) => access.begin(client, user, { takesOver: true })!;
  const userSaves = async () => {
    const { status, messages } = await save('1', [enteredLine(bonusId, { overrideAmount: 100 })]);
    return messages[0]?.messageText ?? status;
  };

  const otherTab = open(session)!;
  access.end(otherTab.id);
  expect(open(colleague)).toBeUndefined();
  expect(await userSaves()).toBe(200);

  const accessOfColleague = takeOver(colleague);
  expect(await userSaves()).toMatch(
    /^Theo Lindgren \(service team\) is working on Juniper & Finch Bakery now/,
  );
  const reading = await ask(`/payees/${payPeriod}/checks`, { pks: ['1'] });
  expect(reading.status).toBe(200);
  takeOver(session);
  expect(await userSaves()).toBe(200);

  access.end(accessOfColleague.id);
  for (const { id } of access.open) access.end(id);
  expect(await userSaves()).toMatch(/^Juniper & Finch Bakery isn’t open/);
  open(colleague);
  expect(await userSaves()).toMatch(
    /^Theo Lindgren \(service team\) has Juniper & Finch Bakery open/,
  );
});

test('A bookkeeper never receives tax IDs', async () => {
  const receivesTaxIds = async (username: string) => {
    const user = visitor(username);
    const id = user.payPeriod.primaryId.entityKey;
    const answers = await Promise.all([
      user.ask(`/payees/${id}`),
      user.ask(`/payees/${id}/others`),
      user.ask(`/payees/${id}/checks`, { pks: ['1'] }),
      user.ask(`/workerswithoutchecks?payperiodid=${id}`),
    ]);
    return answers.map(({ data }) => /"(ssn|fein)":/.test(JSON.stringify(data)));
  };
  expect(await receivesTaxIds('bookkeeper')).toEqual([false, false, false, false]);
  expect(await receivesTaxIds('admin')).toEqual([true, true, true, true]);
});

/** A message, and how many amounts its text contains. */
interface ShownMessage {
  messageId: string;
  amountCount: number;
}
interface HiddenPayCase {
  what: string;
  lines: Line[];
  enteredTax?: string;
  forAdmin: ShownMessage;
  forAdvisor: ShownMessage;
}
test.each<HiddenPayCase>([
  {
    what: 'a tax that is higher than the pay',
    lines: [enteredLine(regularPayId, { hours: 1 })],
    enteredTax: '100',
    forAdmin: { messageId: 'NETPAY101', amountCount: 1 },
    forAdvisor: { messageId: 'NETPAY102', amountCount: 0 },
  },
  {
    // The minimum wage can be shown, because it is public.
    what: 'a rate below the minimum wage',
    lines: [enteredLine(overtimePayId, { hours: 1, overrideOvertimeFactor: '0.1' })],
    forAdmin: { messageId: 'RATE102', amountCount: 2 },
    forAdvisor: { messageId: 'RATE104', amountCount: 1 },
  },
  {
    what: 'overtime for less than regular hours',
    lines: [
      enteredLine(regularPayId, { hours: 1 }),
      enteredLine(overtimePayId, { hours: 1, overrideOvertimeFactor: '0.9' }),
    ],
    forAdmin: { messageId: 'RATE103', amountCount: 2 },
    forAdvisor: { messageId: 'RATE105', amountCount: 0 },
  },
])(
  'An error doesn’t reveal pay to users who may not see it: $what',
  async ({ lines, enteredTax, forAdmin, forAdvisor }) => {
    const messageFor = async (username: string): Promise<ShownMessage> => {
      const user = visitor(username, 'A10088');
      const id = user.payPeriod.primaryId.entityKey;
      const payees = await user.ask<PayeeRecord[]>(`/payees/${id}`);
      const { pk } = payees.data[0]!;
      const taxes = await user.ask<WithholdingsAnswer>(`/checks/${id}/withholdings`, {
        pk,
        correlationId: 'check',
      });
      const tax = taxes.data.federalWithholdings![0]!;
      const { messages } = await user.saveChecks(user.payPeriod, pk, {
        ...enteredCheck('check', ...lines),
        withholdings: enteredTax ? [fixedTax(tax, enteredTax)] : [],
      });
      const { messageId, messageText } = messages[0]!;
      return { messageId, amountCount: messageText.match(/\d+\.\d\d/g)?.length ?? 0 };
    };
    expect(await messageFor('admin')).toEqual(forAdmin);
    expect(await messageFor('advisor')).toEqual(forAdvisor);
  },
);

/** Replaces the calculated amount of a tax. */
function fixedTax(
  { id, name, state, availableCalculationMethods }: WithholdingRecord,
  amount: NumberOrText,
): TaxChanges {
  const selectedCalculationMethod = availableCalculationMethods.find(
    ({ type }) => typeof type !== 'string' && type.value === 'OVERRIDE',
  )!;
  return { id, name, state, changes: { selectedCalculationMethod, amount } };
}

test('Users who can’t see pay are told if a hidden amount keeps their entered hours from being paid', async () => {
  const save40Hours = async (username: string) => {
    const { book, payPeriod: open, saveChecks } = visitor(username, 'A10088');
    const payee = book.payeesOf(open).find(({ workerPayType }) => workerPayType === 'HOURLY')!;
    const { id, payComponents } = book.payStandard(open, payee);
    const regularHours = payComponents[0]!;
    regularHours.overrideAmount = 500;
    const change = { ...enteredLine(regularPayId, { hours: 40 }), id: regularHours.id };
    return saveChecks(open, payee.pk, { id, changes: {}, payComponents: [change] });
  };
  const forAdmin = await save40Hours('admin');
  expect(forAdmin.data.payPeriodChecks).toHaveLength(1);
  expect(forAdmin.messages).toEqual([]);

  const forAdvisor = await save40Hours('advisor');
  expect(forAdvisor.data.payPeriodChecks).toHaveLength(1);
  expect(forAdvisor.messages).toMatchObject([{ messageId: 'PAY126', messageStatus: 'WARNING' }]);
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
    return { status, isStillUnpaid: book.health.hasUnpaidInvoice };
  };
  expect(await pay('advisor')).toEqual({ status: 403, isStillUnpaid: true });
  expect(await pay('admin')).toEqual({ status: 200, isStillUnpaid: false });
});

test('A tax is identified by its state and name, whatever ID the page has given it', async () => {
  const taxes = await ask<WithholdingsAnswer>(`/checks/${payPeriod}/withholdings`, {
    pk: '1',
    correlationId: 'check',
  });
  const localTax = taxes.data.localWithholdings![0]!;
  const check: CheckChanges = {
    ...enteredCheck('check', enteredLine(regularPayId, { hours: 8 })),
    withholdings: [fixedTax({ ...localTax, id: 'page-1' }, 7)],
  };
  const { data } = await ask<SaveChecksAnswer>(`/checks/${payPeriod}/save`, {
    payees: [{ pk: '1', checks: [check] }],
  });
  const { localWithholdings } = data.payPeriodChecks[0]!.checkWithholdings!;
  expect(localWithholdings[0]).toMatchObject({ name: localTax.name, taxAmount: 7 });
});

test.each<[row: string, workerName: string | undefined]>([
  ['128,"Iyer, Ravi",30', 'Ravi Iyer'],
  ['128,R. Iyer,30', 'Ravi Iyer'],
  ['128,,30', 'Ravi Iyer'],
  [',Ravi Iyer,30', 'Ravi Iyer'],
  // The number of one worker with the name of another.
  ['128,"Duarte, Celia",30', undefined],
])('A time import row is matched to the right employee or to none: %s', (row, workerName) => {
  const workers = [
    { id: '1', refNbr: '128', workerName: 'Ravi Iyer', paidBy: 'HOUR' as const },
    { id: '2', refNbr: '127', workerName: 'Celia Duarte', paidBy: 'HOUR' as const },
  ];
  const file = filledCsvLinesOf(`Employee number,Name,Regular\n${row}`);
  const [check] = readTime(file, workers, [])!;
  expect(check!.worker?.workerName).toBe(workerName);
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
