/*
 * Sends requests to the payroll routes through a whole sandbox, in the same process and without a
 * network. Before each test a new sandbox gets a session for one user and one company, and its pay
 * period with the status "INITIAL" is looked up. The tests then work through `ask` and `save`,
 * which rely on that setup, so nothing saved in one test reaches the next.
 */
import type { Answer, PartChanges, PayComponentRecord, PayeeRecord, PayPeriod, SaveChecksAnswer } from '@vandrel/app-payroll/remote';
import { beforeEach, expect, test } from 'vitest';
import { createSandbox } from '../../sandbox';

const bakery = 'ca:0071 4482';
let ask: <T>(path: string, body?: unknown, account?: string) => Promise<Answer<T> & { status: number }>;
let payPeriod: string;

beforeEach(async () => {
  const sandbox = createSandbox();
  const session = 'test';
  const user = sandbox.world.users.find((one) => one.username === 'admin')!;
  // The session goes straight into the world, without a login. The user is copied with a single
  // company, which is what closes the other accounts in the last test.
  sandbox.world.sessions.set(session, { user: { ...user, caids: ['A10071'] }, startedAt: 0 });
  // Without a body this is a GET, with one a POST. The path must not have its own query, because
  // the account is appended after a "?".
  ask = async (path, body, account = bakery) => {
    const request = new Request(`http://portal/payroll-rem${path}?${new URLSearchParams({ cltacctnbrs: account })}`, {
      headers: { cookie: `SMSESSION=${session}`, 'accept-language': 'en' },
      ...(body !== undefined && { method: 'POST', body: JSON.stringify(body) }),
    });
    const answer = await sandbox.fetch(request);
    return { status: answer.status, ...(await answer.json()) };
  };
  const { data } = await ask<PayPeriod[]>('/payperiods');
  payPeriod = data.find((one) => one.payPeriodStatusType.id === 'INITIAL')!.primaryId.entityKey;
});

type Line = PartChanges<PayComponentRecord>;
const entry = (clientPayCompId: string, changes: Line['changes']): Line => ({
  id: null,
  correlationId: `line-${clientPayCompId}`,
  changes: { clientPayCompId, ...changes },
});
/**
 * The default id is the same at each call, so a second save names the same check again.
 */
const save = (pk: string, lines: Line[], id: object = { correlationId: 'check' }) =>
  ask<SaveChecksAnswer>(`/checks/${payPeriod}/save`, { payees: [{ pk, checks: [{ id, changes: {}, payComponents: lines }] }] });

// Each row has a title, the payee, the lines and the expected message. A fortnight has 14 × 24 =
// 336 hours, so 336.01 is just too many.
test.each([
  ['an unknown pay component', '1', [entry('9999', { hours: 1 })], 'PAYCOMP103'],
  ['more hours than a fortnight has', '1', [entry('1001', { hours: 336.01 })], 'PAYENTRY407'],
  ['less than the minimum wage', '1', [entry('1001', { hours: 8, overrideRate: '10.44' })], 'RATE102'],
  ['deductions beyond the pay', '1', [entry('1001', { hours: 1 }), entry('1035', { overrideAmount: 500 })], 'NETPAY101'],
  ['pay that is taken back', '1', [entry('1006', { overrideAmount: -5 })], 'NETPAY101'],
  ['what is no amount', '1', [entry('1006', { overrideAmount: 'all of it' })], 'FIGURE105'],
  ['what nobody earns', '1', [entry('1006', { overrideAmount: 1e9 })], 'FIGURE105'],
  ['an unknown payee', '99', [entry('1006', { overrideAmount: 1 })], 'CHECK104'],
])('%s is refused, and nothing is kept', async (_, pk, lines, messageId) => {
  const { data, messages } = await save(pk, lines);
  expect([data.payPeriodChecks, messages.map((one) => one.messageId), data.payPeriod.checkCount]).toEqual([[], [messageId], 0]);
});

test('a save that is sent again changes nothing more', async () => {
  // The cast lets members through that a line's changes don't allow. The gross amount is still 80
  // × 24.50 = 1960, so the sent rate and amount of 900 have no effect. Net pay is 1960 − 134.05 −
  // 400.82 = 1425.13.
  const lines = [entry('1001', { hours: 80, id: 'x', rate: 900, amount: 900 } as never)];
  const [first, second] = [await save('1', lines), await save('1', lines)];
  expect(second.data).toEqual(first.data);
  // Marisol Alvarez, 24.50 an hour, with a medical plan, four percent for retirement, and union dues.
  expect(first.data.payPeriodChecks[0]).toMatchObject({
    grossAmount: 1960,
    deductionAmount: 134.05,
    taxAmount: 400.82,
    netPayAmount: 1425.13,
  });
  const { data } = await ask<PayeeRecord[]>(`/payees/${payPeriod}/checks`, { pks: ['1'] });
  expect(data[0]).toMatchObject({ totals: { amount: 1960, hours: 80, checkCount: 1 }, checks: [{ grossAmount: 1960 }] });
});

test('a check that is gone cannot be saved, and other companies are closed', async () => {
  expect((await save('1', [], { entityKey: '1', correlationId: 'old' })).messages[0]).toMatchObject({ messageId: 'CHECK104' });
  const statuses = await Promise.all(
    ['ca:0088 1720', 'ca:', ''].map(async (account) => (await ask('/payperiods', undefined, account)).status),
  );
  expect(statuses).toEqual([403, 403, 403]);
});
