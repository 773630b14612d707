import { signIn } from '@vandrel/sandbox/for-tests';
import { beforeEach, expect, test } from 'vitest';
import type { PayPeriodChange } from '../../src/records/records';
import { payrollService } from '../../src/service/service';
import type { KeptPayPeriod } from '../pay-periods';

const clientId = '0071 4482';
let visitor: ReturnType<typeof signIn>;
let payPeriods: KeptPayPeriod[];
let due: KeptPayPeriod;
let next: KeptPayPeriod;
const keyOf = ({ primaryId }: KeptPayPeriod) => ({ clientId, payPeriodId: primaryId.entityKey });

beforeEach(async () => {
  visitor = signIn('admin');
  payPeriods = (await payrollService.payPeriods({ clientId, size: 50, page: 0 })).data as KeptPayPeriod[];
  [due, next] = payPeriods.filter((one) => one.payPeriodStatusType.id === 'INITIAL') as [KeptPayPeriod, KeptPayPeriod];
});

test('whoever is added to a payroll is in that one only, and once', async () => {
  const [other] = await payrollService.payeesToAdd(keyOf(due));
  const before = await payrollService.payees(keyOf(due));
  const pks = [other!.pk];
  // They cannot be paid before.
  expect(await payrollService.checks(keyOf(due), { pks })).toEqual([]);
  for (const _ of [1, 2]) expect(await payrollService.addPayees(keyOf(due), { pks })).toEqual([other]);
  const keys = async (payPeriod: KeptPayPeriod) => (await payrollService.payees(keyOf(payPeriod))).map(({ pk }) => pk);
  expect(await keys(due)).toEqual([...before.map(({ pk }) => pk), ...pks]);
  for (const payPeriod of payPeriods.filter((one) => one !== due)) expect(await keys(payPeriod)).not.toContain(pks[0]);
  expect((await payrollService.payeesToAdd(keyOf(due))).map(({ pk }) => pk)).not.toContain(pks[0]);
});

test('standard pay for all leaves alone what was entered by hand, unless everybody is to get it', async () => {
  const entered = { clientPayCompId: '1001', hours: 12 };
  const check = { id: { correlationId: 'own' }, changes: {}, payComponents: [{ id: null, correlationId: 'line', changes: entered }] };
  await payrollService.saveChecks(keyOf(due), { payees: [{ pk: '1', checks: [check] }] });
  const hoursOf = async () => (await payrollService.payees(keyOf(due))).find(({ pk }) => pk === '1')!.totals!.hours;

  const unpaid = await payrollService.payStandard(keyOf(due), { workerPKs: [], isForUnpaid: true, isBrief: true });
  expect([unpaid.payees.length, unpaid.payPeriod.checkCount, await hoursOf()]).toEqual([23, 24, 12]);
  expect(unpaid.payees.filter(({ checks }) => checks)).toEqual([]);
  // Once more: nobody is left.
  expect((await payrollService.payStandard(keyOf(due), { workerPKs: [], isForUnpaid: true })).payees).toEqual([]);
  const all = await payrollService.payStandard(keyOf(due), { workerPKs: [] });
  expect([all.payees.length, all.payPeriod.checkCount, await hoursOf()]).toEqual([24, 24, 80]);
});

test('a company grows also once its payroll has been opened, and what it has paid before stands there for everybody', async () => {
  await payrollService.payees(keyOf(due));
  await visitor.fetch('/sandbox/crew', { method: 'POST', body: JSON.stringify({ caid: 'A10071', count: 60 }) });
  const released = payPeriods.find((one) => one.payPeriodStatusType.id === 'RELEASED')!;
  for (const payPeriod of [due, released]) {
    const workers = (await payrollService.payees(keyOf(payPeriod))).filter(({ worker }) => worker);
    const paid = workers.filter(({ totals }) => totals!.checkCount === 1);
    expect([workers.length, paid.length]).toEqual([60, payPeriod === released ? 60 : 0]);
  }
});

test('a payroll follows the company’s people, and whoever has left stays in those that have paid them', async () => {
  const company = visitor.world.company('A10071')!;
  const payees = async (payPeriod: KeptPayPeriod) => (await payrollService.payees(keyOf(payPeriod))).map(({ pk }) => pk);
  const released = payPeriods.find((one) => one.payPeriodStatusType.id === 'RELEASED')!;
  const [first, ...people] = company.people;
  const [, starter] = company.others;
  expect([(await payees(due)).includes('1'), (await payees(due)).includes(starter!.workerId)]).toEqual([true, false]);

  first!.status = 'left';
  starter!.status = 'active';
  starter!.lastName = 'Nowak';
  company.people = [...people, starter!];
  company.others = [first!];
  const now = await payrollService.payees(keyOf(due));
  expect(now.find(({ pk }) => pk === starter!.workerId)?.worker?.demographics?.partyName?.lastName).toBe('Nowak');
  expect([now.some(({ pk }) => pk === '1'), (await payees(released)).includes('1')]).toEqual([false, true]);
});

test('the deadline follows the check date, and a payroll that somebody has reviewed is another one then', async () => {
  const { payrollVersion } = await payrollService.payrollTotals({ ...keyOf(due), checkdate: due.checkDate.day });
  const { description, startDate, endDate } = due;
  const change = { description, startDate: startDate.day, endDate: endDate.day, checkDate: next.checkDate.day };
  const changed = await payrollService.changePayPeriod(keyOf(due), change);
  expect([changed.submitDate, changed.isScheduledCheckDateModified]).toEqual([next.submitDate, true]);
  const totals = await payrollService.payrollTotals({ ...keyOf(due), checkdate: changed.checkDate?.day });
  expect(totals.payrollVersion).not.toBe(payrollVersion);
});

test.each<[string, Partial<PayPeriodChange>]>([
  ['DATES117', { startDate: '2100-01-01' }],
  ['DATES118', { checkDate: '2020-01-02' }],
  // A Saturday.
  ['DATES119', { checkDate: '2101-01-01' }],
])('%s: a pay period is refused with %o', async (messageId, change) => {
  const { description, startDate, endDate, checkDate } = due;
  const present = { description, startDate: startDate.day, endDate: endDate.day, checkDate: checkDate.day };
  const refused = payrollService.changePayPeriod(keyOf(due), { ...present, ...change });
  await expect(refused).rejects.toMatchObject({ messageGroup: { messages: [{ messageId }] } });
  expect(await payrollService.payPeriod(keyOf(due))).toEqual(due);
});
